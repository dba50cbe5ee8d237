// What the player can do on the board: swap two tiles, or submit a word.
#pragma once

#include <span>
#include <vector>

#include "board/LetterSelection.h"
#include "board/LevelListener.h"
#include "engine/time/Routine.h"

class PlayerMoves {
  public:
    static constexpr Vec2 placeOfWord{0, -130};  // below the board; a joker scores there

    explicit PlayerMoves(TilePuzzleController& ownLevel) : level(ownLevel) {}

    bool IsAwaited() const;

    // Unknown when the game takes no such swap.
    SwapResult Swap(GridVector from, GridVector direction);

    // By a power-up, wherever they lie: no move, and no need of a match.
    void SwitchTiles(Tile& a, Tile& b);

    bool IsLetterSelectable(GridVector cell) const;
    bool TakesWord(std::size_t letters) const;  // of this length, now
    // Judges a word and spends a move; while a lesson runs, a wrong one is free. False where it takes none.
    bool SubmitWord(std::span<const WordLetter> word);
    // Takes tiles off the board as an accepted word does, without a word, a move or a score.
    bool RemoveWithoutWord(std::span<Tile* const> tiles);

    Routine RemoveAllBlockers();

    GridVector previousSwipeDirection{0, 0};  // a striped tile fires along a row after a sideways swap

  private:
    void SwapTiles(Tile& a, Tile& b);
    Routine AnimateSwap(Tile* a, Tile* b, SwapResult outcome);
    Routine AnimateSwitch();
    void CompleteSwap(Tile& a, Tile& b, SwapResult outcome);
    void FreeSwappedCages(Tile& a, Tile& b);
    bool IsRight(std::string_view text) const;
    void RefuseWord(std::string_view text);
    void AcceptWord(std::string_view text, std::span<const WordLetter> word);
    Routine FlyWordHome(std::vector<WordLetter> word);

    TilePuzzleController& level;
    bool isUnderWay = false;  // a swap moves or a word flies; the board still counts as idle
};
