// Hears what the running level scores, and announces the numbers that rise from the board.
#pragma once

#include <functional>

#include "board/LevelListener.h"

class ScoreAnnouncer : public LevelListener {
  public:
    // Where a place on the board is in the world; set by who shows the board.
    std::function<Vec2(Vec2)> boardToWorld;

    void EnteredState(TilePuzzleStateID state) override;
    void Scored(const ScoreGain& gain) override;
    void CameToRest() override;  // a move that scored more than once gets its total, in the middle

  private:
    struct Move {
        int score = 0;
        Vec2 sumOfPositions;
        int numOfScores = 0;
        int numOfAnnounced = 0;  // those that bring nothing aren't
    };
    Move lastMove;
};
