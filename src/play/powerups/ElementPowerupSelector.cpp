/*
 * Runs one boost button through locked, resting, selected and out of stock. Init has to come
 * first, as it sets the item that all later messages are compared with. A tap either toggles the
 * boost or offers to buy it; in the second case a flag remembers the wish until the item arrives
 * or the purchase is cancelled. Whatever changes the state ends in UpdateAmount, which redraws
 * badges and number.
 */
#include "play/powerups/ElementPowerupSelector.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "play/powerups/UINeedsToBuyPowerupDialog.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(ElementPowerupSelector);

void ElementPowerupSelector::Describe(Class<ElementPowerupSelector>& c) {
    c.Field("powerupIcon", &ElementPowerupSelector::powerupIcon);
    c.Field("hasPowerupGO", &ElementPowerupSelector::hasPowerupGO);
    c.Field("buyPowerupGO", &ElementPowerupSelector::buyPowerupGO);
    c.Field("amountText", &ElementPowerupSelector::amountText);
    c.Field("selectedImage", &ElementPowerupSelector::selectedImage);
    c.Field("lockedImage", &ElementPowerupSelector::lockedImage);
    c.Field("lockedText", &ElementPowerupSelector::lockedText);
    c.Field("button", &ElementPowerupSelector::button);
    c.Handler("OnClickPowerup", &ElementPowerupSelector::OnClickPowerup);
}

void ElementPowerupSelector::OnCreate() {
    using Selector = ElementPowerupSelector;
    NotificationCenter::AddListener({this, &Selector::OnInventoryUpdated}, NotificationType::InventoryUpdated);
    NotificationCenter::AddListener({this, &Selector::OnCancelledBuying}, NotificationType::CancelledBuyingPowerUp);
}

void ElementPowerupSelector::Init(VorlandexInventoryItem item, int levelNumber) {
    const int opensAt = GameplaySettings::Instance()->getBeginWithPowerupLevelUnlock(item);
    powerup = item;
    // The opening level itself is playable: with opensAt 5, level 4 is locked and level 5 is not.
    isLocked = levelNumber < opensAt;
    isSelected = isWaitingForPlayerToBuyPack = false;

    powerupIcon->image = Items::GetSpriteName(item);
    powerupIcon->color.a = isLocked ? 0.5f : 1.0f;
    powerupIcon->Host().SetScale(isLocked ? 0.8f : 1.0f);  // leaves the line below to the level that opens it
    powerupIcon->Host().SetPosition({0, isLocked ? 20.0f : 6.0f});
    auto* card = Host().Get<Sprite>();
    card->image = isLocked ? "panelWell" : "cardRaised";
    card->size = isLocked ? Vec2{216, 216} : Vec2{240, 240};
    lockedImage->SetActive(isLocked);
    const std::string level = Format(Localization::Get("levelInfo.levelNumber"), {Text(opensAt)});
    lockedText->SetText(StringExtension::ArabicFix(level));
    // Comes last because it draws the badges from the item, lock and selection set above.
    SetResting(false);
}

void ElementPowerupSelector::SetResting(bool rests) {
    isResting = rests;
    button->isInteractable = !isLocked && !rests;
    UpdateAmount();
}

void ElementPowerupSelector::UpdateAmount() {
    amount = InventoryManager::Instance()->GetItemCount(powerup);
    // A selected boost counts as present even at amount 0, so the offer to buy doesn't appear on
    // it.
    const bool hasAny = amount > 0 || isSelected;
    const bool showsBadge = !isLocked && !isResting;
    hasPowerupGO->SetActive(showsBadge && hasAny);
    buyPowerupGO->SetActive(showsBadge && !hasAny);
    // The selected one is shown as already taken: 3 in stock read as 2. The stock itself is
    // unchanged here.
    amountText->SetText(Text(isSelected ? std::max(0, amount - 1) : amount));
    selectedImage->SetActive(isSelected);
}

void ElementPowerupSelector::OnClickPowerup() {
    if (isLocked) return;
    if (amount <= 0) {
        // Set before the dialog opens, so that a purchase or a cancellation finds it whenever it
        // is reported.
        isWaitingForPlayerToBuyPack = true;
        UINeedsToBuyPowerupDialog::Offer(powerup);
        return NotificationCenter::Post(NotificationType::NeedsToBuyPowerUpPack, powerup);
    }
    NotificationCenter::Post(NotificationType::ToggledGameStartPowerup, powerup);
    // Has to change before UpdateAmount, which reads it for the number and the selection mark.
    isSelected = !isSelected;
    InventoryManager::Instance()->ToggleEquip(powerup);
    UpdateAmount();
}

// What the player has just bought for this is chosen by itself.
void ElementPowerupSelector::OnInventoryUpdated(const Notification& note) {
    if (note.Get<VorlandexInventoryItem>() != powerup || isLocked) return;
    UpdateAmount();
    // The order matters: while there is still nothing in stock the flag is left alone, and the
    // wish survives for a later update.
    if (amount <= 0 || !std::exchange(isWaitingForPlayerToBuyPack, false)) return;
    // OnClickPowerup toggles, so calling it on a selected boost would take the selection back.
    if (!isSelected) OnClickPowerup();
}

void ElementPowerupSelector::OnCancelledBuying(const Notification& note) {
    if (note.Get<VorlandexInventoryItem>() == powerup) isWaitingForPlayerToBuyPack = false;
}
