// Hands out every item once before any comes again.
#pragma once

#include <utility>
#include <vector>

#include "board/supply/SeededRandom.h"

template <class Item>
class ShuffleBag {
  public:
    explicit ShuffleBag(SeededRandom& ownRandom) : random(ownRandom) {}

    void Add(const Item& item) {
        items.push_back(item);
        Restart();
    }
    void Remove(const Item& item) {
        std::erase(items, item);
        Restart();
    }
    bool IsEmpty() const { return items.empty(); }

    // The last item of a round comes without a draw.
    const Item& Next() {
        if (currentPosition <= 0) {
            Restart();
            return items.front();
        }
        std::swap(items[random.Next(currentPosition + 1)], items[currentPosition]);
        return items[currentPosition--];
    }

  private:
    void Restart() { currentPosition = static_cast<int>(items.size()) - 1; }

    SeededRandom& random;
    std::vector<Item> items;
    int currentPosition = -1;
};
