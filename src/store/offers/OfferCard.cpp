/*
 * Lays out the prizes of an offer as a row of cards and moves them. Deal empties the row, makes
 * and fills one card per prize, and lets them land in turn. The handles it returns are for HopOut,
 * once the prizes are the player's. The tweens run in real time.
 */
#include "store/offers/OfferCard.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(OfferCard);

namespace {

constexpr float rowWidth = 972, gap = 16, widest = 278, cardHeight = 316;
constexpr float aroundCard = 24;  // its shadow

}  // namespace

void OfferCard::Describe(Class<OfferCard>& c) {
    c.Field("icon", &OfferCard::icon);
    c.Field("amount", &OfferCard::amount);
}

std::vector<Handle<OfferCard>> OfferCard::Deal(Object& row, const std::vector<ChestPrizeData>& contents) {
    // A copy, since destroying a card may change the list of children while it is walked.
    const std::vector<Object*> before(row.Children().begin(), row.Children().end());
    for (Object* card : before) card->Destroy();
    std::vector<Handle<OfferCard>> cards;
    const auto count = static_cast<float>(contents.size());
    // Three cards could have 313 each and get 278; five get 181.6. Without contents the division
    // gives infinity, min keeps 278, and the loop makes no card.
    const float width = std::min(widest, (rowWidth - gap * (count - 1)) / count);
    // Half the way from the first centre to the last. Three cards of 278 stand at -294, 0 and 294,
    // or at 294, 0 and -294 where one reads from the right.
    const float first = (width + gap) * (count - 1) / 2;
    const float step = Localization::ReadsFromTheRight() ? -(width + gap) : width + gap;
    for (std::size_t i = 0; i < contents.size(); ++i) {
        Object* made = Template::Make("offers/Card", &row);
        if (!made) break;
        made->SetActive(true);
        const auto place = static_cast<float>(i);
        made->SetPosition({step * place - (step > 0 ? first : -first), 0});
        OfferCard& card = *made->Get<OfferCard>();
        card.Show(contents[i], width);
        card.Land(0.06f * place);
        cards.push_back(card);
    }
    return cards;
}

void OfferCard::Show(const ChestPrizeData& prize, float width) {
    Host().Get<Sprite>()->size = {width + aroundCard, cardHeight};
    icon->ShowWithin(Items::GetSpriteName(prize.item), std::min(150.0f, width - 40));
    amount->box.x = width - 24;
    const bool isCoins = prize.item == VorlandexInventoryItem::coins;
    amount->SetText(isCoins ? GroupedDigits(prize.count) : Items::AmountOf(prize));
}

void OfferCard::Land(float delay) {
    // Hidden at once, or the card would show at full size until its delay is over.
    Host().SetScale(0);
    MyTween::ScaleTo(*this, {1, 1}, 0.35f,
                     {.delay = 0.15f + delay, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
}

void OfferCard::HopOut(float delay) {
    const Vec2 place = icon->Host().Position();
    MyTween::ValueTo(*this, 0, 1, 0.5f,
                     [this, place](float t) {
                         // 4t(1 - t) is 0 at both ends and 1 halfway: the icon rises by 260, grows
                         // to 1.35, and comes back to where it was.
                         icon->Host().SetPosition({place.x, place.y + 260 * t * (1 - t) * 4});
                         icon->Host().SetScale(1 + 0.35f * t * (1 - t) * 4);
                     },
                     {.delay = delay, .useRealTime = true, .alwaysArrives = true});
}
