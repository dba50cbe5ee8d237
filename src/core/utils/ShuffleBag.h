// Hands out every item once, in chance order, before any comes again.
#pragma once

#include <functional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/Random.h"

template <class Item>
class ShuffleBag {
  public:
    // Draws a number below its argument.
    using Generator = std::function<int(int)>;

    explicit ShuffleBag(Generator generator = Random::Below) : drawBelow(std::move(generator)) {}
    // Draws with a seeded generator, which outlives the bag.
    template <class Seeded>
    requires requires(Seeded& seeded) { seeded.Next(1); }
    explicit ShuffleBag(Seeded& seeded) : drawBelow([&seeded](int count) { return seeded.Next(count); }) {}

    // Adding and removing begin a new round.
    void Add(const Item& item, int amount = 1) {
        if (amount > 0) items.insert(items.end(), static_cast<std::size_t>(amount), item);
        Restart();
    }
    void Remove(const Item& item) {
        std::erase(items, item);
        Restart();
    }

    int Size() const { return static_cast<int>(items.size()); }
    bool IsEmpty() const { return items.empty(); }

    // The last item of a round comes without a draw.
    const Item& Next() {
        if (items.empty()) throw std::logic_error("a shuffle bag is asked for an item before it has any");
        if (currentPosition <= 0) {
            Restart();
            return items.front();
        }
        const auto drawn = static_cast<std::size_t>(drawBelow(currentPosition + 1));
        const auto last = static_cast<std::size_t>(currentPosition--);
        std::swap(items[drawn], items[last]);
        return items[last];
    }

  private:
    void Restart() { currentPosition = Size() - 1; }

    Generator drawBelow;
    std::vector<Item> items;
    int currentPosition = -1;
};
