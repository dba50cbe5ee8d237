#include "store/shelves/StoreOfferCard.h"

#include "core/tween/MyTween.h"
#include "play/chests/PrizeRow.h"
#include "store/catalogue/IAPProduct.h"
#include "store/shelves/GameStoreView.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

static const Registered<ElementStoreCoinPack> registeredPack("ElementStoreCoinPack");
static const Registered<ElementStoreBundle> registeredBundle("ElementStoreBundle");

// ---- any card

void StoreOfferCard::Init(const Ware& shownWare) {
    ware = shownWare;
    const IAPProduct* product = FindProduct(ware.offer.product);
    if (product) priceText->SetText(StringExtension::ArabicFix(product->price));
    discount->SetActive(ware.discount != 0);
    // German keeps a little distance before the sign.
    const char* space = Localization::Language() == "German" ? "\u2009" : "";
    discountText->SetText(Text("-", ware.discount, space, "%"));
    popular->SetActive(ware.badge == WareBadge::MostPopular);
    valuable->SetActive(ware.badge == WareBadge::MostValuable);
}

double StoreOfferCard::Price() const {
    const IAPProduct* product = FindProduct(ware.offer.product);
    return product ? product->priceDecimal : 0;
}

void StoreOfferCard::OnClickPurchase() {
    if (auto* view = Host().GetInParents<GameStoreView>()) view->Sell(*this);
}

Routine StoreOfferCard::HopIn(float delay, float pitch) {
    Host().SetScale(0);
    co_await RealSeconds(delay);
    SoundManager::PlayWithPitch(SoundEvent::LetterSelected, pitch);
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

void ElementStoreCoinPack::Init(const Ware& shownWare) {
    StoreOfferCard::Init(shownWare);
    coinsText->SetText(GroupedDigits(ware.Count(VorlandexInventoryItem::coins)));
    picture->image = ware.picture;
}

void ElementStoreCoinPack::SetWidth(float width) {
    constexpr float shadow = 20, rim = 28, buttonRim = 52;
    paper->size.x = width + shadow;
    niche->size.x = width - rim;
    priceButton->size.x = (width - buttonRim) / priceButton->Host().Scale().x + shadow;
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

void ElementStoreBundle::Init(const Ware& shownWare) {
    constexpr float side = 410;
    StoreOfferCard::Init(shownWare);
    titleText->SetText(ware.name);
    items->Show(ware.offer.contents);
    picture->ShowWithin(ware.picture, side);
    light->SetScale({Localization::ReadsFromTheRight() ? 1.0f : -1.0f, 1.0f});
    time->SetActive(!ware.endsIn.empty());
    timeText->SetText(ware.endsIn);
}
