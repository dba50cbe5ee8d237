/*
 * Drives the subscription page. ShowData notes whether the subscription is active, lays out the
 * matching view and starts the entrance animation. After that the page polls: OnUpdate compares
 * isOwned, the state last drawn, with Subscription::IsActive(), and redraws when they differ.
 * While the offer is up, it also refreshes the price, the button and the reason why buying is
 * blocked. Handlers therefore just start a purchase, a restore or the management page, and leave
 * the display to the next update.
 */
#include "store/shelves/VIPDialog.h"

#include <cstdio>

#include "core/tween/MyTween.h"
#include "engine/draw/Sprite.h"
#include "store/catalogue/CurrencySymbols.h"
#include "store/purchases/Purchase.h"
#include "store/purchases/Subscription.h"
#include "store/purchases/Wishes.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(VIPDialog);

namespace {

// Both WhyNot and Purchase get their offer from here, so the check that enables the button and the
// purchase itself concern the same product.
Offer Month() { return {.reason = Subscription::reason, .product = Subscription::Sku()}; }

}  // namespace

void VIPDialog::Describe(Class<VIPDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("balloon", &VIPDialog::balloon);
    c.Field("heart", &VIPDialog::heart);
    c.Field("passengers", &VIPDialog::passengers);
    c.Field("cards", &VIPDialog::cards);
    c.Field("offer", &VIPDialog::offer);
    c.Field("owned", &VIPDialog::owned);
    c.Field("buyButton", &VIPDialog::buyButton);
    c.Field("buyFace", &VIPDialog::buyFace);
    c.Field("priceLabel", &VIPDialog::priceLabel);
    c.Field("perDay", &VIPDialog::perDay);
    c.Field("whyNot", &VIPDialog::whyNot);
    c.Field("links", &VIPDialog::links);
    c.Handler("OnBuyClickedMsg", &VIPDialog::OnBuyClickedMsg);
    c.Handler("OnManageButtonClickedMsg", &VIPDialog::OnManageButtonClickedMsg);
    c.Handler("OnRestoreButtonClickedMsg", &VIPDialog::OnRestoreButtonClickedMsg);
}

std::string VIPDialog::PriceADay(const IAPProduct& month) {
    constexpr double days = 30;
    constexpr std::string_view digits = "0123456789";
    const std::size_t first = month.price.find_first_of(digits);
    // A price without the digits 0 to 9, such as one written in other numerals, offers nothing to
    // replace, so the text is built from the currency code instead.
    if (first == std::string::npos) return PriceText(month.currencyCode, month.priceDecimal / days);
    const std::size_t length = month.price.find_last_of(digits) + 1 - first;
    char number[32];
    std::snprintf(number, sizeof(number), "%.2f", month.priceDecimal / days);
    std::string day = number;
    // A comma is the decimal sign only if it stands third from the end: in "59,99" it does, while
    // in "1,299" that place holds a 2 and the dot stays. The length test also keeps the index from
    // going below the first digit.
    const bool hasCents = length > 3 && month.price[first + length - 3] == ',';
    if (hasCents) day[day.size() - 3] = ',';
    return std::string(month.price).replace(first, length, day);
}

void VIPDialog::ShowData() {
    isOwned = Subscription::IsActive();
    ShowPage();
    Arrive();
}

// It may be confirmed late, restored, or run out while the page is open.
void VIPDialog::OnUpdate() {
    // The flip happens once per change, and the heart reacts only when the subscription begins
    // while the page is open, not when a subscriber opens it.
    if (isOwned != Subscription::IsActive()) {
        isOwned = !isOwned;
        ShowPage();
        if (isOwned) Laugh();
    }
    if (!isOwned) ShowPrice();
}

void VIPDialog::ShowPage() {
    constexpr float higherForOffer = 122;
    offer->SetActive(!isOwned);
    owned->SetActive(isOwned);
    cards->SetPosition({0, isOwned ? 0 : higherForOffer});
    for (const Handle<Label>& link : links) {
        link->Host().GetInChildren<Sprite>(Search::All)->size.x = link->PrintedSize().x;
    }
}

void VIPDialog::ShowPrice() {
    const IAPProduct* product = FindProduct(Subscription::Sku());
    // The last reason set wins: a purchase on its way overrides both others, and a missing product
    // counts only if WhyNot named nothing. An empty reason is what enables the button.
    std::string_view why = WhyNot(Month());
    if (why.empty() && !product) why = "coinShop.closed";
    const bool isOnItsWay = Wishes::IsOnItsWay(Subscription::Sku());
    if (isOnItsWay) why = "offer.onItsWay";
    buyButton->isInteractable = why.empty();
    buyButton->Host().Get<Sprite>()->image = why.empty() ? "buttonAction" : "buttonPaper";
    buyFace->SetActive(why.empty());
    whyNot->Host().SetActive(!why.empty());
    perDay->Host().SetActive(product);
    if (!why.empty()) whyNot->SetText(Localization::Get(why, true));
    // Without a product the reason is never empty, so the old price stays hidden along with
    // buyFace.
    if (!product) return;
    priceLabel->SetText(StringExtension::ArabicFix(product->price));
    perDay->SetText(
        StringExtension::ArabicFix(Format(Localization::Get("subscription.perDay"), {PriceADay(*product)})));
}

// ---- the balloon

// Out of the clouds; then its passengers look over the rim, and the cards land.
void VIPDialog::Arrive() {
    constexpr float depth = 700;
    MyTween::ValueTo(*this, -depth, 0, 0.7f,
                     [this](float y) {
                         balloon->SetPosition({0, y});
                     },
                     {.ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
    float delay = 0.45f;
    for (const Handle<Object>& passenger : passengers) {
        // Read before the tween moves the passenger, because the offset, from 200 below up to 0,
        // is added to this resting place.
        const Vec2 place = passenger->Position();
        MyTween::ValueTo(*this, -200, 0, 0.4f,
                         [passenger, place](float y) {
                             passenger->SetPosition(place + Vec2{0, y});
                         },
                         {.delay = delay, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
        delay += 0.12f;
    }
    delay = 0.2f;
    for (Object* card : cards->Children()) {
        // Cards stay invisible until their turn; the starts are staggered at 0.2, 0.26, 0.32
        // seconds and so on.
        card->SetScale(0);
        MyTween::ValueTo(*this, 0, 1, 0.3f, [card = Handle<Object>(card)](float size) { card->SetScale(size); },
                         {.delay = delay, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
        delay += 0.06f;
    }
}

void VIPDialog::Laugh() {
    SoundManager::Play(SoundEvent::ChestOpenAndCoins);
    // The pulse multiplies the heart's own scale: at 0.8 it starts from 1.0 and settles back at
    // 0.8.
    const float size = heart->Scale().x;
    MyTween::ValueTo(*this, 1.25f, 1, 0.9f, [this, size](float share) { heart->SetScale(size * share); },
                     {.ease = Ease::easeOutElastic, .useRealTime = true, .alwaysArrives = true});
}

// ---- the shop

void VIPDialog::OnBuyClickedMsg() {
    if (!isOwned) Purchase(*this, Month(), PurchaseLocation::UNKNOWN, [](bool) {});  // the page sees it come
}

void VIPDialog::OnManageButtonClickedMsg() { Subscription::Manage(); }

void VIPDialog::OnRestoreButtonClickedMsg() { RestorePurchases(); }
