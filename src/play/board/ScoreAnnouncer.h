// Hears what the running level scores, and announces the numbers that rise from the board: one for each match, for each
// letter of a word, and for all that a blast brings.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "board/LevelListener.h"

class ScoreAnnouncer : public LevelListener {
  public:
    // Where a place on the board is in the world; set by who shows the board.
    std::function<Vec2(Vec2)> boardToWorld;

    void Advance(float seconds);  // after the ticks of a frame

    void EnteredState(TilePuzzleStateID state) override;
    void BecameLetter(const Tile& tile) override;
    void ActivatedSpecialTile(const Tile& tile) override;
    void HitByBlast(const Tile& tile, const BlastHit& hit) override;
    void LightningStruck(const Tile* from, GridVector cell) override;
    void Scored(const ScoreGain& gain) override;
    void WordAccepted(std::string_view) override { isWordFlying = lastMove.hasWord = true; }
    void WordMatched(std::string_view) override { isWordFlying = false; }
    void CameToRest() override;  // a move that scored more than once gets its total, in the middle

  private:
    struct Move {
        int score = 0;
        Vec2 sumOfPositions;
        int numOfScores = 0;
        int numOfAnnounced = 0;  // those that bring nothing aren't
        bool hasWord = false;
    };
    struct Sum {
        int points = 0;
        Vec2 place;  // on the grid
    };
    struct Blast : Sum {
        float secondsLeft = 0;
    };
    void Announce(const Sum& sum, bool isOfWord = false);
    void AnnounceMatches();
    void AnnounceBlast();
    void AddMatch(const Sum& match);
    void BlastGoesOn(GridVector cell, float seconds);
    Vec2 TopOfMatch(Vec2 middle) const;
    Vec2 ToWorld(Vec2 place) const { return boardToWorld ? boardToWorld(place) : place; }

    Move lastMove;
    bool isWordFlying = false;
    std::optional<Blast> blast;  // what goes off meanwhile belongs to it
    std::vector<Sum> matches;    // of this frame
    std::vector<GridVector> freshLetters;
};
