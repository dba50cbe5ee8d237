// A level from a drawing of its board: R B C G Y P for colours, r b c g y p for striped tiles, 1 to 6 for bombs of
// these colours, * for a super bomb, O for a cage, - for a gap, x for a hole, # for a blocker. Rows from the top.
#pragma once

#include <gtest/gtest.h>

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"

inline constexpr GridVector up{0, 1}, down{0, -1}, left{-1, 0}, right{1, 0};

class WordsOf : public WordJudge {
  public:
    WordsOf(std::initializer_list<std::string> known = {}) : words(known) {}
    bool IsWordValid(std::string_view word) const override { return words.contains(std::string(word)); }
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view) const override { return threeLetterWord; }

    std::set<std::string> words;
    std::string threeLetterWord;
};

LevelTemplate DrawLevel(std::string_view board);
LevelStart StartOf(const LevelTemplate& level, std::string_view board, const WordJudge* words = nullptr);

// Rows from the top, joined by single spaces: R B C G Y P, letters in their code, S striped, X bomb, * super bomb,
// O cage, . empty.
std::string Draw(const TilePuzzleController& level);

// Whether a board fits a drawing: ? is anything, + any letter.
testing::AssertionResult Fits(const std::string& board, std::string_view drawing);

// Plays one level on a drawn board and remembers how it looked as each state was entered.
class Play : private LevelListener {
  public:
    Play(const LevelStart& start) : level(start, this) {
        level.StartGame();
        level.StartPlaying();
        Settle();
        EXPECT_EQ(States(), "4 2 7 1") << "the drawing must hold a possible swap, and no match";
        states.clear();
    }

    SwapResult Swap(GridVector from, GridVector direction) {
        const SwapResult result = level.player.Swap(from, direction);
        Settle();
        return result;
    }
    void Settle();
    // The board as the state was entered for the first time since the start.
    std::string BoardAt(TilePuzzleStateID state) const;
    std::string States() const;
    Tile& At(int x, int y) { return *level.grid.GetTile({x, y}); }

    struct Entry {
        TilePuzzleStateID state;
        std::string board;
    };
    std::vector<Entry> states;
    std::vector<LevelMoment> moments;
    TilePuzzleController level;

  private:
    void EnteredState(TilePuzzleStateID state) override { states.push_back({state, Draw(level)}); }
    void Reached(LevelMoment moment) override { moments.push_back(moment); }
};

// Takes every word, and hints the first three letters at hand.
class AnyWord : public WordJudge {
  public:
    bool IsWordValid(std::string_view) const override { return true; }
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view letters) const override {
        return letters.size() < 3 ? std::string() : std::string(letters.substr(0, 3));
    }
};

// Swaps after the first hint, or without one builds a word of the first letters on the board.
void TakeHint(TilePuzzleController& level);

// Runs until the player can move or the level has ended. Declines the continue offer.
void Settle(TilePuzzleController& level);
