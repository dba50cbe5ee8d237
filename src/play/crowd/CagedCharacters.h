// The cages of the running level.
#pragma once

#include <vector>

#include "board/LevelListener.h"
#include "play/crowd/BringToBottomTileView.h"

// Spawns a cage when a cage tile is created, moves it with the tile's picture in each late update,
// and frees or removes it when the tile leaves.
class CagedCharacters : public Component, public LevelListener {
  public:
    void EnteredState(TilePuzzleStateID state) override;
    void CreatedNewTile(const Tile& tile) override;
    void TileLeft(const Tile& tile, TileExit exit) override;

    void OnLateUpdate() override;

  private:
    float HeightOfShore() const;

    std::vector<Handle<BringToBottomTileView>> cages;
};
