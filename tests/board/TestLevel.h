// A level from a drawing of its board: R B C G Y P for colours, r b c g y p for striped tiles, 1 to 6 for bombs of
// these colours, * for a super bomb, O for a cage, - for a gap, x for a hole, # for a blocker. Rows from the top.
#pragma once

#include <set>
#include <string>
#include <string_view>

#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"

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

// The board as the tracer draws it, rows from the top, joined by single spaces.
std::string Draw(TilePuzzleController& level);

// Runs until the player can move or the level has ended. Declines the continue offer.
void Settle(TilePuzzleController& level);
