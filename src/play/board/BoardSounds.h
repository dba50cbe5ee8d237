// Lets the board be heard.
#pragma once

#include <bitset>
#include <vector>

#include "board/LevelListener.h"
#include "play/board/SwapWave.h"

class BoardSounds : public LevelListener {
  public:
    void Advance(float seconds);

    void EnteredState(TilePuzzleStateID state) override;
    void CreatedNewTile(const Tile& tile) override;
    void TileFalls(const Tile& tile, const TileFall& fall) override;
    void TileLeft(const Tile& tile, TileExit exit) override;
    void SwapStarted(const Tile& a, const Tile& b, SwapResult outcome) override;
    void BecameLetter(const Tile& tile) override;
    void BecameCrewLetter(const Tile& tile) override;
    void ActivatedSpecialTile(const Tile& tile) override;
    void ChainBroke(const PlaceHolder& cell) override;
    void BlockerHit(const PlaceHolder& cell) override;
    void JellyHit(const PlaceHolder& cell) override;
    void LetterBecameBlocker(const PlaceHolder& cell) override;
    void WordChanged(WordChange change, std::string_view word) override;
    void WordAccepted(std::string_view word) override;
    void WordDoesNotExist(std::string_view word) override;
    void Reached(LevelMoment moment) override;

  private:
    TilePuzzleStateID state = TilePuzzleStateID::PrefillTiles;
    std::bitset<32> landings;  // tenths of a second of this drop in which something lands
    // Letters that came one after the other since the player's move: each sounds a step higher.
    int letters = 0;
    double timeOfLastLetter = 0;
    struct Landing {
        float secondsLeft;
        float pitch;
    };
    std::vector<Landing> letterLandings;
    SwapWave wave;
};
