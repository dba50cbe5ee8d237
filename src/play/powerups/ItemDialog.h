// The base of dialogs about one item: its picture, its name and what it does.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/VorlandexInventoryItem.h"
#include "ui/screens/UIScreenBase.h"

class ItemDialog : public UIScreenBase {
  public:
    Handle<Label> powerupName;
    Handle<Label> powerupDescription;
    Handle<Sprite> powerupIcon;

    void ShowData() override {}
    static void Describe(Class<ItemDialog>& c);

  protected:
    void ShowItem(VorlandexInventoryItem item);
    void ShowItem(VorlandexInventoryItem item, const std::string& title, const std::string& description);

    VorlandexInventoryItem powerup = VorlandexInventoryItem::coins;
};
