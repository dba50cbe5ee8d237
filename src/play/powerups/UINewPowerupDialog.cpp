/*
 * Tops a player up to three of a new power-up and remembers the claim in the preferences. Give
 * refuses an item that is already claimed and otherwise opens the dialog; the mark is written by
 * the claim and not by the showing, so a dialog that goes away unclaimed can be given again.
 */
#include "play/powerups/UINewPowerupDialog.h"

#include <algorithm>

#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(UINewPowerupDialog);

// The stored claims hang on this prefix and the item's name; changing either forgets them.
static std::string ClaimedKey(VorlandexInventoryItem item) { return Text("AlreadyClaimed", NameOf(item)); }

bool UINewPowerupDialog::AlreadyClaimed(VorlandexInventoryItem item) { return QXPrefs::GetInt(ClaimedKey(item)) == 1; }

// False means that no dialog opened, either because of an earlier claim or because the screen
// didn't come up.
bool UINewPowerupDialog::Give(VorlandexInventoryItem item) {
    if (AlreadyClaimed(item)) return false;
    auto* dialog = GUIManager::ShowGUI<UINewPowerupDialog>(SRResources::CanvasScreens::GUI_NewPowerupDialog);
    if (dialog) dialog->Init(item);
    return dialog != nullptr;
}

void UINewPowerupDialog::Describe(Class<UINewPowerupDialog>& c) {
    c.Include<ItemDialog>();
    c.Handler("onClickClaim", &UINewPowerupDialog::onClickClaim);
}

void UINewPowerupDialog::Init(VorlandexInventoryItem item) {
    // Has to be set before ShowItem is called, since Missing reads it for the amount.
    powerup = item;
    ShowItem(item, Localization::Get(Items::NameKey(item)), Localization::Get(Items::DescriptionKey(item)), Missing());
}

int UINewPowerupDialog::Missing() const {
    // Who owns 1 gets 2; who owns 5 gets 0, not -2.
    return std::max(0, FREE_COUNT - InventoryManager::Instance()->GetItemCount(powerup));
}

void UINewPowerupDialog::onClickClaim() {
    if (IsHiding()) return;
    // Missing is counted again here, so what came in since the dialog opened is taken into
    // account.
    InventoryManager::Instance()->Exchange("new power-up", {{powerup, Missing()}},
                                           [this] { QXPrefs::SetInt(ClaimedKey(powerup), 1); });
    SendHome();
    CloseScreen();
}
