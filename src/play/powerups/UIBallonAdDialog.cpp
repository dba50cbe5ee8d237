/*
 * Offers an item for watching a video and passes the player's choice on to the balloon manager
 * that opened the dialog.
 */
#include "play/powerups/UIBallonAdDialog.h"

#include "play/powerups/InGameAdPlacementManager.h"
#include "ui/text/Localization.h"

REGISTER(UIBallonAdDialog);

void UIBallonAdDialog::Describe(Class<UIBallonAdDialog>& c) {
    c.Include<ItemDialog>();
    c.Handler("OnClickWatch", &UIBallonAdDialog::OnClickWatch);
    c.Handler("OnClickCancel", &UIBallonAdDialog::OnClickCancel);
}

void UIBallonAdDialog::Init(VorlandexInventoryItem item, InGameAdPlacementManager& newBalloons) {
    balloons = newBalloons;
    ShowItem(item, Localization::Get("balloonAd.title"), Localization::Get("balloonAd.text"));
}

void UIBallonAdDialog::OnClickWatch() {
    // A second tap while the dialog is closing would otherwise report another choice to the
    // manager.
    if (IsHiding()) return;
    CloseScreen();
    if (balloons) balloons->ShowVideoAD();
}

void UIBallonAdDialog::OnClickCancel() {
    if (IsHiding()) return;
    CloseScreen();
    if (balloons) balloons->CancelVideoAD();
}
