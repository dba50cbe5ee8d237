// The colours and letters that a level deals. Every draw goes through the level's seeded generator, in a fixed order.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "board/supply/SeededRandom.h"
#include "core/utils/ShuffleBag.h"
#include "levels/LevelTemplate.h"

class LevelSupply {
  public:
    LevelSupply(const LevelTemplate& ownLevel, std::string_view language, int seed);
    LevelSupply(const LevelSupply&) = delete;
    LevelSupply& operator=(const LevelSupply&) = delete;

    TileColor GetRandomTileColor();

    // Letters that the objectives need come early when the level falls behind with them.
    char GetNextLetter(int movesLeft);
    char GetNextLetterOfBag() { return letterBag.IsEmpty() ? '\0' : letterBag.Next(); }
    int GetNextLetterMultiplier(const std::array<float, 4>& weights);

    SeededRandom& Random() { return random; }
    // For what may differ between two plays of a level: stripe directions, multipliers, the order of the last bonus.
    SeededRandom& LooseRandom() { return looseRandom; }
    // For the letters that events mark, so that a level plays the same with them and without.
    SeededRandom& EventRandom() { return eventRandom; }

  private:
    void RequireLetters(std::string_view removedLetters);
    char TakeRequired(size_t index);

    const LevelTemplate& level;
    SeededRandom random;
    SeededRandom looseRandom;
    SeededRandom eventRandom;
    ShuffleBag<char> letterBag;
    int totalDistributionWeight = 0;
    std::string requiredLetters;
    int numberOfRequiredLettersTotal = 0;
    int numberOfRequiredLettersSpawned = 0;
};
