#include "play/powerups/ItemDialog.h"

#include "player/inventory/Items.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

void ItemDialog::Describe(Class<ItemDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("powerupName", &ItemDialog::powerupName);
    c.Field("powerupDescription", &ItemDialog::powerupDescription);
    c.Field("powerupIcon", &ItemDialog::powerupIcon);
}

void ItemDialog::ShowItem(VorlandexInventoryItem item) {
    ShowItem(item, Localization::Get(Items::NameKey(item)), Localization::Get(Items::DescriptionKey(item)));
}

void ItemDialog::ShowItem(VorlandexInventoryItem item, const std::string& title, const std::string& description) {
    powerup = item;
    powerupName->SetText(StringExtension::ArabicFix(title));
    powerupDescription->SetText(StringExtension::ArabicFix(description));
    powerupIcon->image = Items::GetSpriteName(item);
}
