// The cages of the running level.
#pragma once

#include <vector>

#include "board/LevelListener.h"
#include "play/board/BringToBottomTileView.h"

class CagedCharacters : public Component, public LevelListener {
  public:
    float shore = -1006;  // where a freed cage lands, from the middle of the board

    void CreatedNewTile(const Tile& tile) override;
    void TileLeft(const Tile& tile, TileExit exit) override;

    void OnLateUpdate() override;
    static void Describe(Class<CagedCharacters>& c);

  private:
    std::vector<Handle<BringToBottomTileView>> cages;
};
