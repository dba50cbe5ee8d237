// A level played without a screen, by actions that can be written down and played again:
//   34>  swaps the tile in column 3, row 4 with its neighbour to the right; < to the left, ^ above, v below
//   sea  spells a word; of tiles with the same letter it takes those nearer to a creature's way, then those worth more
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "board/TilePuzzleController.h"

class WrittenGame {
  public:
    // Hears of each step before it is done, and may do it by itself; of none where a word is finished that a step has
    // begun.
    using OnTaught = std::function<void(WrittenGame&, const TutorialStep*)>;

    // Plays on until the player is asked, here as after each action. What the level teaches is done as it is shown.
    explicit WrittenGame(const LevelStart& start, OnTaught onTaught = {});

    // Until the player is asked again or the level ends. False where the rules take no such action.
    bool Do(std::string_view action);
    bool DoAll(std::string_view actions);  // parted by spaces

    const LevelResult* Result() const;                      // none while the level runs
    const std::string& Actions() const { return actions; }  // done so far

    // Whether each swap of the lesson makes the match that it was written for, and no other.
    static bool IsTaughtAsWritten(const LevelStart& start);

    // Of the word that a lesson has begun.
    std::vector<WordLetter> MissingLetters() const;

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
    void Wait();
    bool DoAsTaught();  // false where the player is free
    void Follow(const TutorialStep& step);
    void Use(const TutorialStep& step);
    void FinishWord();

    std::string actions;
    OnTaught tell;
    std::string taughtWord;  // that a joker has begun
};
