// What flies, flashes and breaks on the board as the level tells of it.
#pragma once

#include <vector>

#include "board/LevelListener.h"
#include "engine/object/Object.h"

class BoardView;
class FXUtils;

// Sits on the same object as BoardView, which it asks to ripple and freeze. It changes nothing in
// the level, only shows it.
class BoardEffects : public Component, public LevelListener {
  public:
    static void Describe(Class<BoardEffects>& c);

    void EnteredState(TilePuzzleStateID state) override;
    void CreatedNewTile(const Tile& tile) override;
    void TakenOffBoard(const Tile& tile) override;
    void SwapStarted(const Tile& a, const Tile& b, SwapResult outcome) override;
    void BecameLetter(const Tile& tile) override;
    void ActivatedSpecialTile(const Tile& tile) override;
    void StripeFired(GridVector cell, bool isHorizontal, TileColor color) override;
    void BombExploded(GridVector cell, TileColor color, int radius) override;
    void HitByBlast(const Tile& tile, const BlastHit& hit) override;
    void LetterTimeStopped(std::span<Tile* const> letters) override;
    void LightningStruck(const Tile* from, GridVector cell) override;
    void WinStreakStruck(GridVector cell) override;
    void ChainBroke(const PlaceHolder& cell) override;
    void BlockerHit(const PlaceHolder& cell) override;
    void JellyHit(const PlaceHolder& cell) override;
    void LetterBecameBlocker(const PlaceHolder& cell) override;
    void Scored(const ScoreGain& gain) override;
    void WordAccepted(std::string_view word) override;
    void WordMatched(std::string_view word) override;
    void Reached(LevelMoment moment) override;

  private:
    // A tile that has just become a letter, with the colour it had before. CreatedNewTile sends
    // particles from such cells to the new special tile.
    struct FreshLetter {
        GridVector cell;
        TileColor color;
    };
    Vec2 PlaceOf(GridVector cell) const;  // in the world
    void Shatter(GridVector cell, TileColor color, int count);
    void Burst(std::string_view pieces, GridVector cell, int count);
    // The routines run on after the call that began them, so they hold copies of cells, colours
    // and hits, never a reference to a tile.
    Routine BreakIce(GridVector cell);
    Routine GoOff(GridVector cell, TileColor color, int radius);
    Routine Spark(GridVector cell, BlastHit hit);
    Routine StrikeInTurn(std::vector<GridVector> cells);
    void BreakLetter(const Tile& letter);
    void FlareAt(GridVector cell);
    bool IsPrefilling() const { return state == TilePuzzleStateID::PrefillTiles; }

    // Begins as PrefillTiles, so that what is laid before the first EnteredState counts as filling
    // too.
    TilePuzzleStateID state = TilePuzzleStateID::PrefillTiles;
    // True from WordAccepted until WordMatched; Scored breaks letters only in between.
    bool isWordFlying = false;
    // Set anew by each swap, so it speaks of the latest one only.
    bool hasSwappedSuperBombs = false;
    std::vector<FreshLetter> freshLetters;  // since the board began to look for matches
};
