// What the player has reached in a level: score, moves and objectives.
#pragma once

#include "board/LevelStatistics.h"
#include "board/StatType.h"
#include "board/objectives/LevelObjectives.h"
#include "engine/base/Geometry.h"

class LevelListener;
class Letters;
struct LevelStart;

struct MovesConstraint {
    int movesLeft = 0;
    int movesDone = 0;  // until the objectives were met
    int movesStart = 0;
};

class LevelProgress {
  public:
    LevelProgress(const LevelStart& ownStart, LevelListener& ownListener);

    void AddToScore(StatType type, int tileCount, Vec2 position, int multiplier = 1);
    void ReduceMoves();
    void AddMoves(int amount);
    bool AreAllObjectivesMet();  // stays true once it was

    // From 0 to 1, of the goal that is farthest from being met.
    float ShareOfGoals() const;

    int Score() const { return score; }
    const MovesConstraint& Moves() const { return moves; }

    LevelObjectives objectives;
    LevelStatistics statistics;

  private:
    const LevelStart& start;
    LevelListener& listener;
    const Letters& alphabet;
    int score = 0;
    MovesConstraint moves;
    bool areObjectivesMet = false;
};
