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

    void ShowHint();
    void StopHint();
    bool isSwitchedOff = false;  // during a tutorial; then the board isn't shuffled either

  private:
    bool FindWord();
    Routine ShowAgainAndAgain();

    TilePuzzleController& level;
    std::vector<const Tile*> currentHint;
    RoutineId loop;
};
