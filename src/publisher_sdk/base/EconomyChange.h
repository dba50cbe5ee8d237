// What the player gained or spent with an event: {{"item", "joker", -1}, {"hard", "coins", 20}}.
#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "engine/base/Text.h"
#include "publisher_sdk/base/QVRecord.h"

namespace Quorvane {

struct EconomyItem {
    std::string Type;
    std::string Name;
    long long amount = 0;  // negative where it was spent
};

// The same item may stand there twice.
class EconomyChange {
  public:
    std::string OfferId;  // the offer behind it, if any

    EconomyChange() = default;
    EconomyChange(std::initializer_list<EconomyItem> all) {
        for (const EconomyItem& item : all) Add(item);
    }
    void Add(const EconomyItem& item) { items.push_back({ToLower(item.Type), ToLower(item.Name), item.amount}); }

    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    bool IsEmpty() const { return items.empty(); }

  private:
    std::vector<EconomyItem> items;
};

}  // namespace Quorvane
