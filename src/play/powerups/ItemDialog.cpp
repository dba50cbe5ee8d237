/*
 * Fills a dialog with the picture and texts of one item. The short ShowItem looks up the item's
 * own texts and passes them to the long one, which also stores the item. SendHome reads the stored
 * item and the icon, so it belongs after ShowItem.
 */
#include "play/powerups/ItemDialog.h"

#include "engine/base/Text.h"
#include "play/powerups/ThingHome.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

void ItemDialog::Describe(Class<ItemDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("powerupName", &ItemDialog::powerupName);
    c.Field("powerupDescription", &ItemDialog::powerupDescription);
    c.Field("powerupIcon", &ItemDialog::powerupIcon);
    c.Field("amount", &ItemDialog::amount);
    c.Field("fan", &ItemDialog::fan);
}

void ItemDialog::ShowItem(VorlandexInventoryItem item) {
    ShowItem(item, Localization::Get(Items::NameKey(item)), Localization::Get(Items::DescriptionKey(item)));
}

void ItemDialog::ShowItem(VorlandexInventoryItem item, const std::string& title, const std::string& description,
                          int count) {
    powerup = item;
    powerupName->SetText(StringExtension::ArabicFix(title));
    powerupDescription->SetText(StringExtension::ArabicFix(description));
    powerupIcon->image = Items::GetSpriteName(item);
    if (amount) {
        amount->SetText(Text("+", count));
        // The parent holds the whole badge, so a count of 0 hides it altogether instead of showing
        // +0.
        amount->Host().Parent()->SetActive(count > 0);
    }
    for (const Handle<Sprite>& another : fan) {
        another->image = powerupIcon->image;
        // The extra pictures need a count of at least 3; a gift of 2 still shows a single one.
        another->Host().SetActive(count > 2);
    }
}

void ItemDialog::SendHome() {
    // The picture goes only if the flight was accepted; otherwise it stays in the dialog.
    if (ThingHome::Send(*powerupIcon, powerup)) powerupIcon->Host().Parent()->SetActive(false);
}
