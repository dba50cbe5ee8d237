// The letters and words that objectives ask for, equally fair in every language.
#pragma once

#include "levels/LevelTemplate.h"

// The letter, or pair of letters, that counts most often among the words people know comes at rank 0.
LanguageTexts LettersAtRank(LevelObjectiveType type, int rank);

// A word that means the same in all languages.
LanguageTexts WordToFind(int number);
