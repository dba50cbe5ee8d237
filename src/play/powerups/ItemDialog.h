// The base of dialogs about one item: its picture, its name and what it does.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/VorlandexInventoryItem.h"
#include "ui/screens/UIScreenBase.h"

class ItemDialog : public UIScreenBase {
  public:
    Handle<Label> powerupName;
    Handle<Label> powerupDescription;
    Handle<Sprite> powerupIcon;
    Handle<Label> amount;             // on a gift
    std::vector<Handle<Sprite>> fan;  // beside the picture, where there are several

    void ShowData() override {}
    static void Describe(Class<ItemDialog>& c);

  protected:
    void ShowItem(VorlandexInventoryItem item);
    void ShowItem(VorlandexInventoryItem item, const std::string& title, const std::string& description, int count = 1);
    void SendHome();  // taken: it flies to where the player will find it

    VorlandexInventoryItem powerup = VorlandexInventoryItem::coins;
};
