// What each kind of removal is worth.
#pragma once

#include <string_view>

#include "board/StatType.h"

class Letters;

namespace ScoreTable {

// Of one tile, without its multiplier. A letter that the language lacks is worth nothing.
int GetScore(StatType statType, const Letters& letters);

// The points written on a letter; -1 for one that the language lacks.
int GetScoreForLetter(StatType statType, const Letters& letters);

// The number announced with a scoring call: runs and bombs count once however many tiles they take.
int GetStatTypeScore(StatType statType, int tileCount, const Letters& letters);

// The letters of a word, without multipliers.
int GetScoreForWord(std::string_view word, const Letters& letters);

}  // namespace ScoreTable
