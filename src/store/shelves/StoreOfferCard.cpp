/*
 * Fills the store's cards from a BundleData and gives them their small movements. The base Init
 * writes price, discount and ribbons; coin packs and bundles call it first and then add what is
 * their own. A tap doesn't buy directly but goes to the GameStoreView around, whose Sell calls the
 * card's Buy and restocks afterwards.
 */
#include "store/shelves/StoreOfferCard.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "engine/input/Button.h"
#include "play/chests/PrizeRow.h"
#include "store/catalogue/Assortment.h"
#include "store/purchases/Purchase.h"
#include "store/purchases/Wishes.h"
#include "store/shelves/GameStoreView.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(ElementStoreCoinPack);
REGISTER(ElementStoreBundle);

// ---- any card

void StoreOfferCard::Init(const BundleData& shown) {
    // Must come first: IsOnItsWay reads the bundle kept here, not the argument.
    bundle = shown;
    priceText->SetText(IsOnItsWay() ? Localization::Get("offer.onItsWay", true) : Assortment::Price(bundle.ProductID));
    discount->SetActive(bundle.Discount != 0);
    // German keeps a little distance before the sign.
    const char* space = Localization::Language() == "German" ? "\u2009" : "";
    discountText->SetText(Text("-", bundle.Discount, space, "%"));
    popular->SetActive(bundle.adType == BundleData::AdType::MOST_POPULAR);
    valuable->SetActive(bundle.adType == BundleData::AdType::MOST_VALUABLE);
}

// Without a purchase limit a product can be bought again while an earlier purchase is still
// unanswered, so its card keeps showing the price.
bool StoreOfferCard::IsOnItsWay() const { return bundle.PurchaseLimit > 0 && Wishes::IsOnItsWay(bundle.ProductID); }

void StoreOfferCard::OnClickPurchase() {
    // Outside a GameStoreView a tap does nothing.
    if (auto* view = Host().GetInParents<GameStoreView>()) view->Sell(*this);
}

void StoreOfferCard::Buy(Component& asks, std::function<void(bool)> then) const {
    Purchase(asks, bundle.ToOffer(), PurchaseLocation::STORE, std::move(then));
}

Routine StoreOfferCard::HopIn(float delay, float pitch) {
    // Hidden at once, or the card would stand there in full size until its turn comes.
    Host().SetScale(0);
    co_await RealSeconds(delay);
    SoundManager::PlayWithPitch(SoundEvent::LetterSelected, pitch);
    // The tween itself runs evenly from 0 to 1; Eased bends it, so that the card grows a little
    // beyond its size and settles back.
    MyTween::ValueTo(*this, 0, 1, 0.35f, [this](float t) { Host().SetScale(Eased(Ease::easeOutBack, 0.0f, 1.0f, t)); },
                     {.useRealTime = true});
}

void StoreOfferCard::Hop() {
    picture->Host().SetScale(1.25f);
    MyTween::ValueTo(*this, 1.25f, 1, 0.6f, [this](float size) { picture->Host().SetScale(size); },
                     {.ease = Ease::easeOutElastic, .useRealTime = true});
}

// ---- coins

void ElementStoreCoinPack::Describe(Class<ElementStoreCoinPack>& c) {
    DescribeCard(c);
    c.Field("coinsText", &ElementStoreCoinPack::coinsText);
    c.Field("paper", &ElementStoreCoinPack::paper);
    c.Field("niche", &ElementStoreCoinPack::niche);
    c.Field("priceButton", &ElementStoreCoinPack::priceButton);
}

void ElementStoreCoinPack::Init(const BundleData& shown) {
    StoreOfferCard::Init(shown);
    // Reads the bundle that the base has just stored.
    coinsText->SetText(GroupedDigits(Assortment::Coins(bundle)));
}

// There are seven pictures, so an eighth pack shows coinPack7 again.
void ElementStoreCoinPack::ShowHeap(int size) { picture->image = Text("coinPack", std::clamp(size, 1, 7)); }

void ElementStoreCoinPack::SetWidth(float width) {
    constexpr float shadow = 20, rim = 28, buttonRim = 52;
    // For a width of 316 the paper becomes 336, its shadow included, and the niche 288.
    paper->size.x = width + shadow;
    niche->size.x = width - rim;
    const float heap = picture->Size().x;
    // A heap is only ever made smaller: one of 320 in a niche of 288 is drawn at 0.9.
    if (heap > niche->size.x) picture->Host().SetScale(niche->size.x / heap);
    const float scale = priceButton->Host().Scale().x;
    // The button's object is scaled, so its sizes are divided by that scale to come out right on
    // the card. At a scale of 0.8 and a width of 316, the sprite is 264 / 0.8 + 20 = 350 wide.
    priceButton->size.x = (width - buttonRim) / scale + shadow;
    priceButton->Host().Get<Button>()->size.x = width / scale;  // a tap on the goods buys them, too
}

// ---- bundles

void ElementStoreBundle::Describe(Class<ElementStoreBundle>& c) {
    DescribeCard(c);
    c.Field("titleText", &ElementStoreBundle::titleText);
    c.Field("items", &ElementStoreBundle::items);
    c.Field("light", &ElementStoreBundle::light);
    c.Field("time", &ElementStoreBundle::time);
    c.Field("timeText", &ElementStoreBundle::timeText);
}

void ElementStoreBundle::Init(const BundleData& shown) {
    constexpr float side = 410;
    StoreOfferCard::Init(shown);
    titleText->SetText(Assortment::Title(bundle.ProductID));
    items->Show(bundle.Items);
    picture->ShowWithin(bundle.SpriteName, side);
    // Mirrored with the reading direction: -1 where reading starts from the left.
    light->SetScale({Localization::ReadsFromTheRight() ? 1.0f : -1.0f, 1.0f});
    const std::optional<TimeWindow> window = bundle.AvailableTime();
    time->SetActive(window.has_value());
    // Without a time window the countdown stays hidden and is never started.
    if (!window) return;
    // When the time is up, the whole store is laid out again from what is on sale then, not just
    // this card.
    timeText->ShowUntil(window->end, [this] {
        if (auto* view = Host().GetInParents<GameStoreView>()) view->SetOut();
    });
}
