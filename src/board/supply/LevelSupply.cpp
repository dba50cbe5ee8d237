/*
 * Decides which colour, letter and multiplier comes next. The constructor adds up the colour
 * weights, fills the letter bag for the language, takes out letters whose override amount is zero,
 * and writes down the letters that the objectives need. Colours and letters draw from the same
 * generator, so one call more or less, or another order of calls, changes what follows;
 * multipliers use a separate one.
 */
#include "board/supply/LevelSupply.h"

#include <algorithm>

#include "levels/Letters.h"
#include "levels/ObjectiveTraits.h"

namespace {

constexpr int looseSeedMask = 0x2545F491;

char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

}  // namespace

LevelSupply::LevelSupply(const LevelTemplate& ownLevel, std::string_view language, int seed)
    : level(ownLevel), random(seed), looseRandom(seed ^ looseSeedMask), eventRandom(seed), letterBag(random) {
    for (const TileInfo& info : level.tileDistribution) totalDistributionWeight += info.probability;
    for (char letter : Letters::Of(language).Bag()) letterBag.Add(letter);

    std::string removedLetters;
    for (const LetterDistributionOverride& change : level.letterDistributionOverrides) {
        if (change.amount != 0 || change.character.empty()) continue;
        removedLetters += Lower(change.character.front());
        letterBag.Remove(removedLetters.back());
    }
    RequireLetters(removedLetters);
}

void LevelSupply::RequireLetters(std::string_view removedLetters) {
    for (const LevelObjective& objective : level.objectives) {
        const std::string_view text = objective.text;
        for (char letter : text.substr(0, TraitsOf(objective.type).longestText)) {
            if (removedLetters.find(letter) != removedLetters.npos) continue;
            // With the text "cat" and a target of 2 this adds "ccaatt"; a negative target adds
            // nothing rather than a huge count.
            requiredLetters.append(std::max(objective.targetValue, 0), letter);
        }
    }
    numberOfRequiredLettersTotal = static_cast<int>(requiredLetters.size());
}

TileColor LevelSupply::GetRandomTileColor() {
    const int drawn = random.Next(totalDistributionWeight);
    int sum = 0;
    for (const TileInfo& info : level.tileDistribution) {
        // Weights 10, 30 and 60 give the draws 0 to 9 to the first colour, 10 to 39 to the second
        // and the rest to the third.
        sum += info.probability;
        if (sum > drawn) return info.tileType;
    }
    // Reached when no weight can be hit, as with an empty distribution, where drawn and sum are
    // both 0.
    return TileColor::Blue;
}

char LevelSupply::GetNextLetter(int movesLeft) {
    const char letter = GetNextLetterOfBag();
    if (requiredLetters.empty()) return letter;
    if (const size_t found = requiredLetters.find(letter); found != requiredLetters.npos) return TakeRequired(found);

    const auto total = static_cast<float>(numberOfRequiredLettersTotal);
    const float owed = static_cast<float>(numberOfRequiredLettersTotal - numberOfRequiredLettersSpawned) / total;
    const float movesShare = static_cast<float>(movesLeft) / static_cast<float>(level.numOfMoves);
    // With 10 letters required, 2 spawned and 12 of 20 moves left, 0.8 * 0.8 = 0.64 exceeds 0.6,
    // so a required letter is forced; with 13 moves left, 0.65, it isn't.
    if (owed * 0.8f > movesShare) return TakeRequired(random.Next(static_cast<int>(requiredLetters.size())));
    return letter;
}

char LevelSupply::TakeRequired(size_t index) {
    const char letter = requiredLetters[index];
    requiredLetters.erase(index, 1);
    ++numberOfRequiredLettersSpawned;
    return letter;
}

int LevelSupply::GetNextLetterMultiplier(const std::array<float, 4>& weights) {
    float total = 0;
    for (float weight : weights) total += weight;
    const auto drawn = static_cast<float>(looseRandom.Sample()) * total;
    float sum = 0;
    for (int multiplier = 1; multiplier < 4; ++multiplier) {
        sum += weights[multiplier - 1];
        if (drawn < sum) return multiplier;
    }
    return 4;
}
