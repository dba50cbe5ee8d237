/*
 * Fills the card from an offer's data and keeps its button and price current. Show stores the
 * product id, which OnUpdate needs each frame to choose between the price and a waiting text. A
 * tap is passed to EndGamePurchaseManager without that id.
 */
#include "store/offers/UIEndOfGameBundle.h"

#include "play/dialogs/OutOfMovesManager.h"
#include "store/catalogue/Assortment.h"
#include "store/offers/EndGamePurchaseManager.h"
#include "store/purchases/Wishes.h"
#include "ui/text/Localization.h"

REGISTER(UIEndOfGameBundle);

void UIEndOfGameBundle::Describe(Class<UIEndOfGameBundle>& c) {
    c.Field("seal", &UIEndOfGameBundle::seal);
    c.Field("discountText", &UIEndOfGameBundle::discountText);
    c.Field("buyButton", &UIEndOfGameBundle::buyButton);
    c.Field("priceText", &UIEndOfGameBundle::priceText);
    c.Field("movesText", &UIEndOfGameBundle::movesText);
    c.Field("bundleItems", &UIEndOfGameBundle::bundleItems);
    c.Field("transition", &UIEndOfGameBundle::transition);
    c.Handler("OnClickPurhcase", &UIEndOfGameBundle::OnClickPurhcase);
}

void UIEndOfGameBundle::Show(const EndGamePurchaseData& data) {
    Host().SetActive(true);
    // An offer without a discount text has no seal; the label is set all the same, so no text of
    // an earlier offer stays in it.
    seal->SetActive(!data.discount_loca.empty());
    discountText->SetText(data.discount_loca);
    product = data.sku;
    movesText->SetText(Text("+", OutOfMovesManager::Instance()->OfferedMoves()));
    bundleItems->Show(data.items);
    transition->Show();
}

void UIEndOfGameBundle::OnUpdate() {
    const bool isOnItsWay = Wishes::IsOnItsWay(product);
    buyButton->isInteractable = !isOnItsWay;
    priceText->SetText(isOnItsWay ? Localization::Get("offer.onItsWay", true) : Assortment::Price(product));
}

void UIEndOfGameBundle::Hide() {
    // The way out is played only for a card that is up, so Hide may also be called when nothing
    // was shown.
    if (Host().IsActive()) transition->Hide();
}

void UIEndOfGameBundle::OnClickPurhcase() { EndGamePurchaseManager::Instance()->PurchaseBundle(); }
