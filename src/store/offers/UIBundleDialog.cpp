/*
 * Shows one OfferPage and carries its purchase through, for money if the offer names a product and
 * for coins otherwise. Init fills the widgets and resets the state; OnUpdate then keeps size and
 * price up to date, and closes the screen when the offer is over. Both ways to pay lead to
 * Celebrate, which lets the prizes hop out and closes. A payment that comes in while nobody is
 * asking only ends the offer.
 */
#include "store/offers/UIBundleDialog.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/draw/UiFrame.h"
#include "store/purchases/Purchase.h"
#include "store/purchases/Wishes.h"
#include "ui/effects/MirroredSides.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

REGISTER(UIBundleDialog);

void UIBundleDialog::Describe(Class<UIBundleDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("fillsScreen", &UIBundleDialog::fillsScreen);
    c.Field("background", &UIBundleDialog::background);
    c.Field("ribbon", &UIBundleDialog::ribbon);
    c.Field("title", &UIBundleDialog::title);
    c.Field("timeLeft", &UIBundleDialog::timeLeft);
    c.Field("cards", &UIBundleDialog::cards);
    c.Field("seal", &UIBundleDialog::seal);
    c.Field("discount", &UIBundleDialog::discount);
    c.Field("buyButton", &UIBundleDialog::buyButton);
    c.Field("buttonText", &UIBundleDialog::buttonText);
    c.Field("priceField", &UIBundleDialog::priceField);
    c.Field("price", &UIBundleDialog::price);
    c.Field("coin", &UIBundleDialog::coin);
    c.Field("usualPrice", &UIBundleDialog::usualPrice);
    c.Field("whyNot", &UIBundleDialog::whyNot);
    c.Handler("OnClickPurchase", &UIBundleDialog::OnClickPurchase);
}

void UIBundleDialog::OnCreate() {
    UIScreenBase::OnCreate();
    NotificationCenter::AddListener({this, &UIBundleDialog::OnPurchase}, NotificationType::PurchaseSuccessful);
}

void UIBundleDialog::Init(const OfferPage& newPage) {
    page = newPage;
    isBought = hasComeLate = false;
    background->image = page.picture;
    // The sides are refreshed after the picture has changed, so that they follow the new one.
    if (auto* sides = background->Host().Get<MirroredSides>()) sides->Refresh();
    ribbon->SetActive(!page.title.empty());
    // HandOver shrinks the ribbon to nothing, and the same dialog may be filled again.
    ribbon->SetScale(1);
    title->SetText(page.title);
    buttonText->SetText(page.buttonText);
    dealt = OfferCard::Deal(*cards, page.offer.contents);
    FillScreen();
    StampSeal();
    timeLeft->Host().SetActive(page.until.has_value());
    if (page.until) timeLeft->ShowUntil(*page.until);
    ShowPrice();
}

// Whoever is paying may do so to the end.
bool UIBundleDialog::IsOver() const {
    // A bought offer stays open past its end, so that the prizes can still hop out. A late payment
    // ends it at once, whatever the time.
    return hasComeLate || (page.until && NowUtc() >= *page.until && !isBought && !isAsking);
}

void UIBundleDialog::OnUpdate() {
    if (IsOver()) return CloseScreen();
    FillScreen();
    // Not after the purchase: ShowPrice would make the button work again, which Celebrate has
    // switched off.
    if (!isBought) ShowPrice();
}

void UIBundleDialog::CloseScreen() {
    // Only a player who leaves an offer that could still be had has declined it. Neither its end
    // nor a purchase counts, nor a second call while the screen is hiding.
    if (!isBought && !IsOver() && !IsHiding() && page.declined) page.declined();
    UIScreenBase::CloseScreen();
}

void UIBundleDialog::ComeBack() {
    UIScreenBase::ComeBack();
    // The purchase may have gone through beneath another screen, and there is nothing left to
    // sell.
    if (isBought) CloseScreen();
}

void UIBundleDialog::FillScreen() {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    const float height = background->Size().y;
    // The picture only grows: 2000 high in a frame of 2400 it gets 1.2, in one of 1800 it stays at
    // 1. A height of 0 would be divided by, so it is left alone.
    if (fillsScreen && frame && height > 0) background->Host().SetScale(std::max(1.0f, frame->Size().y / height));
}

void UIBundleDialog::StampSeal() {
    seal->SetActive(!page.seal.empty());
    discount->SetText(page.seal);
    if (page.seal.empty()) return;
    constexpr float size = 1.1f;
    // Out of sight during the delay of 0.7 seconds; then it comes down from 2.64 to its size of
    // 1.1.
    seal->SetScale(0);
    MyTween::ValueTo(*this, 2.4f, 1, 0.28f, [this](float t) { seal->SetScale(size * t); },
                     {.delay = 0.7f, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
}

// Too few coins are no reason to hide the price: the shop has more of them.
void UIBundleDialog::ShowPrice() {
    const IAPProduct* product = FindProduct(page.offer.product);
    std::string_view why = IsForCoins() ? "" : WhyNot(page.offer);
    // Ranks below what WhyNot says, while a purchase on its way replaces either reason. If none is
    // left, an offer for money surely has its product, and the price below relies on that.
    if (why.empty() && !IsForCoins() && !product) why = "coinShop.closed";
    const bool isOnItsWay = !IsForCoins() && Wishes::IsOnItsWay(page.offer.product);
    if (isOnItsWay) why = "offer.onItsWay";
    buyButton->isInteractable = !isOnItsWay;
    const bool canBeHad = why.empty();
    priceField->SetActive(canBeHad);
    buttonText->Host().SetActive(canBeHad);
    whyNot->Host().SetActive(!canBeHad);
    const Image inviting = page.buttonPicture.IsPlain() ? Image("buttonAction") : page.buttonPicture;
    buyButton->Host().Get<Sprite>()->image = canBeHad ? inviting : Image("buttonPaper");
    if (!canBeHad) return whyNot->SetText(Localization::Get(why, true));
    price->SetText(IsForCoins() ? GroupedDigits(page.offer.coins) : StringExtension::ArabicFix(product->price));
    coin->SetActive(IsForCoins());
    // Crossed against the offer only if it is higher: 38 beside 19 is shown, 19 beside 19 isn't.
    usualPrice->Host().SetActive(page.usualCoins > page.offer.coins);
    usualPrice->SetText(GroupedDigits(page.usualCoins));
}

void UIBundleDialog::OnClickPurchase() {
    if (isBought) return;
    if (IsForCoins()) return BuyForCoins();
    // Set before the shop is asked. It keeps OnPurchase from taking this payment for a late one,
    // and IsOver from closing the screen while somebody pays.
    isAsking = true;
    Purchase(*this, page.offer, PurchaseLocation::BUNDLE, [this](bool hasPaid) {
        isAsking = false;
        if (hasPaid) Celebrate();
    });
}

// Nobody waits for it any more: a message thanks, and the offer is over, also where another screen lies over it.
void UIBundleDialog::OnPurchase(const Notification& note) {
    // Only noted here; the next OnUpdate sees it through IsOver and closes.
    if (!isAsking && note.Get<std::string_view>() == page.offer.product) hasComeLate = true;
}

void UIBundleDialog::BuyForCoins() {
    const auto buy = [this] {
        // The page's own function comes first, as it may store more than the exchange. Nothing is
        // celebrated if it fails.
        if (!isBought && (page.buy ? page.buy() : Buy(page.offer))) Celebrate();
    };
    // Purchase and check are handed over as functions, so both look at the state of the moment
    // when they are called, not of the tap.
    shop.Want(
        {.offer = page.offer, .origin = "BuyingSaleOffer", .name = "BuyingSaleOffer", .buy = buy, .isDue = [this] {
             return !IsOver();
         }});
}

// Also where another screen lies over this one, and nothing can be seen.
void UIBundleDialog::Celebrate() {
    // Must come first: from here on the end of the offer no longer closes the screen, and a
    // further tap does nothing.
    isBought = true;
    buyButton->isInteractable = false;
    Start(HandOver());
}

// The prizes hop out of their cards, and the offer is over. The title makes room for the counter of coins.
Routine UIBundleDialog::HandOver() {
    MyTween::ScaleTo(*ribbon->Get<Sprite>(), {0, 0}, 0.2f, {.ease = Ease::easeInCubic, .useRealTime = true});
    float delay = 0;
    for (const Handle<OfferCard>& card : dealt) {
        if (card) card->HopOut(delay);
        // Also counted for a card that is gone. Four cards hop at 0, 0.15, 0.3 and 0.45 seconds,
        // and the screen closes after 1.5, well after the last hop of half a second.
        delay += 0.15f;
    }
    co_await RealSeconds(delay + 0.9f);
    CloseScreen();
}
