#include "play/powerups/UINewPowerupDialog.h"

#include <algorithm>

#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"

static const Registered<UINewPowerupDialog> registered("UINewPowerupDialog");

static std::string ClaimedKey(VorlandexInventoryItem item) { return Text("AlreadyClaimed", NameOf(item)); }

bool UINewPowerupDialog::AlreadyClaimed(VorlandexInventoryItem item) { return QXPrefs::GetInt(ClaimedKey(item)) == 1; }

void UINewPowerupDialog::Describe(Class<UINewPowerupDialog>& c) {
    c.Include<ItemDialog>();
    c.Field("amount", &UINewPowerupDialog::amount);
    c.Handler("onClickClaim", &UINewPowerupDialog::onClickClaim);
}

void UINewPowerupDialog::Init(VorlandexInventoryItem item) {
    ShowItem(item);
    amount->SetText(Items::GetSuffix(item, FREE_COUNT));
}

void UINewPowerupDialog::onClickClaim() {
    if (IsHiding()) return;
    InventoryManager* inventory = InventoryManager::Instance();
    const int missing = std::max(0, FREE_COUNT - inventory->GetItemCount(powerup));
    inventory->Exchange("new power-up", {{powerup, missing}}, [this] { QXPrefs::SetInt(ClaimedKey(powerup), 1); });
    CloseScreen();
}
