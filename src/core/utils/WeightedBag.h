// Hands out every item as often as its weight says, in chance order, before a new round begins. Weights may come from
// outside: heavy items take no more room than light ones.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Random.h"

template <class Item>
class WeightedBag {
  public:
    // Begins a new round.
    void Add(const Item& item, int weight) {
        if (weight <= 0) return;
        items.push_back(item);
        weights.push_back(weight);
        left = weights;
    }

    bool IsEmpty() const { return items.empty(); }

    // Of a bag that isn't empty.
    const Item& Next() {
        if (std::ranges::max(left) == 0) left = weights;
        const std::size_t drawn = Random::ByWeight(left);
        --left[drawn];
        return items[drawn];
    }

  private:
    std::vector<Item> items;
    std::vector<int> weights;
    std::vector<int> left;  // in this round
};
