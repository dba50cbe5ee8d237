// Deals the tiles anew until a swap is possible, or ends the level as lost.
#pragma once

#include <vector>

#include "board/states/BoardStateMachine.h"
#include "engine/time/Routine.h"

struct PlaceHolder;
struct Tile;

class ShuffleTilesState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override;

  private:
    Routine ShuffleTiles();
    Routine Lose();
    void Deal(const std::vector<PlaceHolder*>& from, const std::vector<PlaceHolder*>& to);
    void ReplaceWith(PlaceHolder& cell, const Tile& copied);
};
