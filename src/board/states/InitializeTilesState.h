// Fills the board before play, and places the start boosts when play begins.
#pragma once

#include <span>
#include <vector>

#include "board/states/BoardStateMachine.h"
#include "levels/TileColor.h"
#include "levels/TileMode.h"
#include "ports/VorlandexInventoryItem.h"

struct PlaceHolder;
struct TilePositionAndType;

class InitializeTilesState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override;

    static void ApplyGameStartPowerUps(TilePuzzleController& level);

  private:
    void PlaceTiles(std::span<const TilePositionAndType> tiles);
    void RecolourUntilNoMatch();
    void CreateTiles();

    std::vector<PlaceHolder*> validTilePlaceHolders;
};
