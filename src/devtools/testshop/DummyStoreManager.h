// A shop with two products that exist nowhere else, and the bag that they go into: to try the purchase sheet without
// touching what the player owns.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/object/ClassInfo.h"
#include "publisher_sdk/vendors/ShopService.h"

enum class DummyInventoryItem { dummyItem1, dummyItem2 };
template <>
inline constexpr EnumMember<DummyInventoryItem> enumMembers<DummyInventoryItem>[] = {
    {DummyInventoryItem::dummyItem1, "dummyItem1"}, {DummyInventoryItem::dummyItem2, "dummyItem2"}};

class DummyInventoryManager {
  public:
    int GetItemCount(DummyInventoryItem item) const { return Slot(item).count; }
    void Increment(DummyInventoryItem item) { ++Slot(item).count; }
    bool HasEquipped(DummyInventoryItem item) const { return Slot(item).isEquipped; }
    void ToggleEquip(DummyInventoryItem item) { Slot(item).isEquipped = !Slot(item).isEquipped; }

  private:
    struct Held {
        int count = 0;
        bool isEquipped = false;
    };
    Held& Slot(DummyInventoryItem item) { return held[static_cast<std::size_t>(item)]; }
    const Held& Slot(DummyInventoryItem item) const { return held[static_cast<std::size_t>(item)]; }
    std::array<Held, 2> held;
};

class DummyStoreManager : public Component {
  public:
    bool IsInitialized() const { return !products.empty(); }
    void Init();
    const std::vector<Quorvane::ShopProduct>& Products() const { return products; }
    void Purchase(const Quorvane::ShopProduct& product);  // brings one item of the same number

    DummyInventoryManager inventory;

  private:
    std::vector<Quorvane::ShopProduct> products;
};
