// A level played without a screen, by actions that can be written down and played again:
//   34>  swaps the tile in column 3, row 4 with its neighbour to the right; < to the left, ^ above, v below
//   sea  spells a word; of tiles with the same letter it takes those nearer to a creature's way, then those worth more
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "board/TilePuzzleController.h"

class WrittenGame {
  public:
    explicit WrittenGame(const LevelStart& start);  // plays on until the player is asked

    // Until the player is asked again or the level ends. False where the rules take no such action.
    bool Do(std::string_view action);
    bool DoAll(std::string_view actions);  // parted by spaces

    const LevelResult* Result() const;                      // none while the level runs
    const std::string& Actions() const { return actions; }  // done so far

    static std::string Swap(GridVector from, GridVector direction);
    static GridVector DirectionOf(char sign);
    std::vector<WordLetter> LettersFor(std::string_view word) const;  // fewer where the board lacks one

    // 2 under a caged creature, 1 beside its way down, 0 elsewhere.
    int HelpsCage(GridVector cell) const;

    TilePuzzleController level;

  private:
    bool DoSwap(std::string_view action);
    bool DoWord(std::string_view word);
    void Rest(int thinkingSeconds);  // until the player is asked, and then while he thinks

    std::string actions;
};
