/*
 * Sells a stack of one power-up for coins, or lets a video stand in for the purchase, while the
 * game is held. Offer opens the screen and hands it to Init, which works out size and price once
 * and keeps them as the offer that the shop is asked about and that Buy finally sells. Buying, a
 * paid video and cancelling all leave through Close, which lets the game go on. A refusal is
 * posted as CancelledBuyingPowerUp, also when the item has no price and no dialog opens.
 */
#include "play/powerups/UINeedsToBuyPowerupDialog.h"

#include <string>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "play/launch/GamePause.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/ShownNumber.h"

REGISTER(UINeedsToBuyPowerupDialog);

namespace {

// Hold and Release have to name the same reason, so both take it from here.
constexpr std::string_view purchasePause = "buying a power-up";

}  // namespace

void UINeedsToBuyPowerupDialog::Describe(Class<UINeedsToBuyPowerupDialog>& c) {
    c.Include<ItemDialog>();
    c.Field("priceText", &UINeedsToBuyPowerupDialog::priceText);
    c.Field("examples", &UINeedsToBuyPowerupDialog::examples);
    c.Field("timerGO", &UINeedsToBuyPowerupDialog::timerGO);
    c.Field("timerText", &UINeedsToBuyPowerupDialog::timerText);
    c.Field("video", &UINeedsToBuyPowerupDialog::video);
    c.Handler("OnClickVideo", &UINeedsToBuyPowerupDialog::OnClickVideo);
    c.Handler("OnClickBuy", &UINeedsToBuyPowerupDialog::OnClickBuy);
    c.Handler("OnClickCancel", &UINeedsToBuyPowerupDialog::OnClickCancel);
}

void UINeedsToBuyPowerupDialog::Offer(VorlandexInventoryItem item) {
    using SRResources::CanvasScreens::GUI_NeedsToBuyPowerupDialog;
    // What has no price isn't for sale.
    if (!GameplaySettings::Instance()->GetPowerUpSetting(item)) {
        // Whoever waits for the purchase gets the same message as after a cancel and isn't left
        // waiting.
        return NotificationCenter::Post(NotificationType::CancelledBuyingPowerUp, item);
    }
    auto* dialog = GUIManager::ShowGUI<UINeedsToBuyPowerupDialog>(GUI_NeedsToBuyPowerupDialog);
    if (dialog) dialog->Init(item);
}

void UINeedsToBuyPowerupDialog::Init(VorlandexInventoryItem item) {
    // Three to a stack unless the remote settings say otherwise. The same size goes into the text,
    // the price and the contents of the offer, so they can't disagree.
    const int size = RemoteValues::Get<int>("General Settings", "powerUpStackSize", 3);
    ShowItem(item, Localization::Get(Items::NameKey(item)), Localization::Get(Items::DescriptionKey(item)), size);
    // An example shows when its object's name equals the item's name; renaming one in the layout
    // hides it for good.
    for (Object* example : examples->Children()) example->SetActive(example->Name() == NameOf(item));
    // The setting holds the cost of one piece: a stack of 3 at 40 coins each costs 120.
    const int price = size * GameplaySettings::Instance()->GetPowerUpSetting(item)->cost;
    stack = {.reason = "buying power-ups", .contents = {{item, size}}, .coins = price};
    priceText->SetText(GroupedDigits(price));
    video->SetPowerUp(item);
    Analytics::Get().SendEvent("Attempted to Purchase Power Up", {{"power_up", std::string(NameOf(item))}});
    // The item is captured by value, so the countdown doesn't reach back into this dialog.
    timerText->Show([item] { return InventoryManager::Instance()->GetSecondsToReplenish(item); });
    GamePause::Hold(purchasePause);
}

void UINeedsToBuyPowerupDialog::OnUpdate() {
    const InventoryManager& inventory = *InventoryManager::Instance();
    // Looked at anew on every update, as an item can become full while the dialog is open; then
    // the timer goes away.
    timerGO->SetActive(inventory.IsItemRechargeable(powerup) && !inventory.IsFullyCharged(powerup));
}

void UINeedsToBuyPowerupDialog::OnClickCancel() {
    Close();
    NotificationCenter::Post(NotificationType::CancelledBuyingPowerUp, powerup);
}

void UINeedsToBuyPowerupDialog::OnClickBuy() {
    if (IsHiding()) return;
    shop.Want(
        {.offer = stack, .origin = "BuyingPowerup", .name = std::string(NameOf(powerup)), .buy = [this] { Buy(); }});
}

void UINeedsToBuyPowerupDialog::OnClickVideo() {
    if (IsHiding()) return;
    // The answer comes later, when the dialog may be gone, hence the handle. An unpaid video
    // leaves the dialog open for another choice, and a paid one closes it without touching the
    // stack or the coins.
    video->Watch([self = Handle<UINeedsToBuyPowerupDialog>(*this)](bool hasPaid) {
        if (self && hasPaid) self->Close();
    });
}

// Coins and items change hands together. Who waits for the item hears of it once the dialog is leaving.
void UINeedsToBuyPowerupDialog::Buy() {
    Close();
    CoinShop::Sell(stack);
}

// Hidden under the shop or a question, it still holds the game.
void UINeedsToBuyPowerupDialog::Close() {
    GamePause::Release(purchasePause);
    CloseScreen();
}

// Covers a dialog that is destroyed without passing through Close, which would otherwise leave the
// game held.
void UINeedsToBuyPowerupDialog::OnDestroy() { GamePause::Release(purchasePause); }
