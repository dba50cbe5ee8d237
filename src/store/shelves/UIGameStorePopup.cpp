/*
 * Shows the store's shelves as a screen of its own and decides what follows a purchase. It sets
 * itself as the view's onBought, so the view no longer gives thanks itself, and closes after each
 * purchase reported there.
 */
#include "store/shelves/UIGameStorePopup.h"

#include "core/messages/NotificationCenter.h"
#include "play/hud/InfoBar.h"
#include "store/purchases/Purchase.h"

REGISTER(UIGameStorePopup);

void UIGameStorePopup::Describe(Class<UIGameStorePopup>& c) {
    c.Include<UIScreenBase>();
    c.Field("storeView", &UIGameStorePopup::storeView);
}

void UIGameStorePopup::ShowData() {
    storeView->onBought = [this](const BundleData& bought) { OnBought(bought); };
}

void UIGameStorePopup::CloseScreen() {
    isLeaving = true;
    UIScreenBase::CloseScreen();
}

void UIGameStorePopup::OnEnable() {
    InfoBar::isLevelCovered = true;
    UIScreenBase::OnEnable();
}

void UIGameStorePopup::OnDisable() {
    InfoBar::isLevelCovered = false;
    UIScreenBase::OnDisable();
    // Being disabled without CloseScreen doesn't count as leaving, so ShopDoor gets no closing
    // message then.
    if (isLeaving) NotificationCenter::Post(NotificationType::ClosedVirtualCurrencyPacksDialog);
}

// Coins are seen to arrive, and whoever sent the player here speaks of them. Other things need a word.
void UIGameStorePopup::OnBought(const BundleData& bought) {
    if (bought.Items.size() == 1) {
        Start(Leave());
    } else {
        // The popup may be gone by the time the thanks are over, hence the handle.
        ThankForPurchase(bought.Items, [self = Handle<UIGameStorePopup>(*this)] {
            if (self) self->CloseScreen();
        });
    }
}

Routine UIGameStorePopup::Leave() {
    co_await RealSeconds(1.2);
    CloseScreen();
}
