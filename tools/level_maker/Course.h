// The levels as people drew them, in assets/levels/course/. Its README.md tells how to read a drawing.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "levels/LanguageTexts.h"
#include "levels/LevelObjectiveType.h"
#include "levels/PlaceHolderType.h"
#include "levels/TileColor.h"
#include "ports/VorlandexInventoryItem.h"

struct DrawnGoal {
    LevelObjectiveType type = LevelObjectiveType::NumOfXLetterWords;
    int count = 1;
    int wordLength = 0;
    int rank = 0;      // of the letter, by its use
    int distance = 0;  // new tiles between two cages
    TileColor colour = TileColor::Red;
    LanguageTexts word;  // in the letter coding
};

struct DrawnColour {
    TileColor colour = TileColor::Red;
    int weight = 1;
};

struct DrawnLevel {
    int number = 0;
    std::string name;
    std::string why;
    std::string goalsAsWritten;
    std::vector<DrawnGoal> goals;
    int wins = 0;  // of a hundred casual players, at the first try
    std::vector<DrawnColour> colours;
    std::array<std::string, 8> rows;  // from the top

    std::vector<VorlandexInventoryItem>
        tools;  // on the two buttons that change; the second makes room for what helps more
    std::optional<VorlandexInventoryItem> gift;  // given once, for the first win

    bool isHard = false;
    bool isTimed = false;
    bool turnsToWood = false;
    bool beginsEmpty = false;
    bool dealsRareLetters = false;
    int tiers = 1;
    CellTemplates cellTemplates = CellTemplates::Plain;
};

class Course {
  public:
    // Throws std::runtime_error that names the level and its line.
    static const Course& Get();

    const DrawnLevel& operator[](int levelIndex) const { return levels[levelIndex]; }
    const std::vector<DrawnLevel>& Levels() const { return levels; }

    // Writes into a drawing what tuning had to change: numbers of the goals, with a note at the end of its why, and how
    // often colours fall.
    static void Change(const DrawnLevel& tuned);

  private:
    std::vector<DrawnLevel> levels;
};
