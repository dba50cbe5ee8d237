// Shows a possible move while the board waits: a swap, else the letters of a word. Without either it asks for a
// shuffle.
#pragma once

#include <vector>

#include "engine/time/Routine.h"

struct Tile;
class TilePuzzleController;

class Hints {
  public:
    explicit Hints(TilePuzzleController& ownLevel) : level(ownLevel) {}

    void ShowHint();  // during a tutorial there is none, and no shuffle either
    void StopHint();

    // Letters on the board that make a word; none without one.
    std::vector<const Tile*> FindWord() const;

  private:
    Routine ShowAgainAndAgain();

    TilePuzzleController& level;
    std::vector<const Tile*> currentHint;
    RoutineId loop;
};
