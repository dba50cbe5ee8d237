// The letters and words that goals ask for and boards begin with, equally fair in every language.
#pragma once

#include <string>
#include <string_view>

#include "levels/LevelTemplate.h"

// The letter, or pair of letters, that counts most often among the words people know comes at rank 0.
LanguageTexts LettersAtRank(LevelObjectiveType type, int rank);

// Letters for so many cells: a word that everybody knows, repeated where there are more cells.
std::string WordOnTheBoard(std::string_view language, int cells, int levelNumber);

// The letters of a language, first those that its bag deals more often than words use them, and how many of these
// nobody likes to see.
std::string_view LettersFromRarest(std::string_view language);
int NumberOfRareLetters(std::string_view language);
