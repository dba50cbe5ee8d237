#pragma once

#include <iterator>
#include <random>

// The standard's own draw from a range differs between libraries; levels must not.
class Dice {
  public:
    explicit Dice(int seed) : generator(static_cast<unsigned>(seed)) {}
    int Below(int count) { return static_cast<int>(generator() % static_cast<unsigned>(count)); }
    template <class List>
    const auto& Pick(const List& list) {
        return list[Below(static_cast<int>(std::size(list)))];
    }

  private:
    std::mt19937 generator;
};
