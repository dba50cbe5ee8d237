// The power-ups that the player holds, on a shelf that comes down at the upper edge of the map.
#pragma once

#include <functional>
#include <span>
#include <vector>

#include "core/pool/PoolObject.h"
#include "engine/draw/Sprite.h"
#include "engine/input/ScrollView.h"
#include "engine/text/Label.h"
#include "ports/VorlandexInventoryItem.h"

class InventorySlot : public PoolObject {
  public:
    Handle<Sprite> icon;
    Handle<Label> amount;

    void SetItem(VorlandexInventoryItem item, int count);
    static void Describe(Class<InventorySlot>& c);
};

class Inventory : public Component {
  public:
    static constexpr float ITEM_WIDTH = 164;
    static constexpr float HIDDEN_Y_POS = 420;

    Handle<Object> panel;
    Handle<Object> dismisser;  // a touch beside the shelf closes it
    Handle<ScrollView> scrollView;

    void Show();
    void Hide();
    std::span<const Handle<InventorySlot>> Slots() const { return slots; }

    void OnDisable() override;
    static void Describe(Class<Inventory>& c);

  private:
    void Fill();
    void Clear();
    void Slide(float height, std::function<void()> arrived = {});

    std::vector<Handle<InventorySlot>> slots;
    int slide = 0;
};

// Opens and closes it.
class InventoryButton : public Component {
  public:
    Handle<Object> arrow;
    Handle<Inventory> inventory;

    void OnClick() { Turn(!isShowingInventory); }

    void OnCreate() override;
    void OnDisable() override;
    static void Describe(Class<InventoryButton>& c);

  private:
    void Turn(bool isOpen);
    void OnPurchase();
    Routine OpenAgain();

    bool isShowingInventory = false;
    int turning = 0;
};
