// Fingers on the board: two tiles are swapped by a drag or by two taps, a letter joins or leaves the word by a tap.
#pragma once

#include <optional>

#include "board/TileSelection.h"
#include "engine/input/TouchArea.h"

struct Tile;

class BoardTouch : public TouchArea, public TouchListener {
  public:
    void PlayOn(TilePuzzleController* newLevel);
    void CameToRest();

    std::optional<GridVector> Selected() const { return selection ? selection->Selected() : std::nullopt; }

    void OnPress(bool isDown) override;
    void OnDrag(Vec2 pixels) override;
    static void Describe(Class<BoardTouch>& c);

  private:
    void TouchLetter(Tile& tile);

    TilePuzzleController* level = nullptr;
    std::optional<TileSelection> selection;
    bool isPressingTile = false;
};
