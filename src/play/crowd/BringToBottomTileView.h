// A cage on the board and the creature in it: lowered in, carried along, and let out at the shore.
#pragma once

#include <optional>

#include "core/pool/PoolObject.h"
#include "play/board/TileMotion.h"

class Character;
class TileView;

class BringToBottomTileView : public PoolObject {
  public:
    Handle<Character> character;

    int TileId() const { return tileId; }
    bool IsFreed() const { return motion.has_value(); }

    // The lift hangs at this place while its creature drops into the cage.
    void Arrive(int newTileId, Vec2 placeOfLift);
    void Follow(const TileView& tile);
    // On along its way and out of the board, down to this height.
    void Free(const TileMotion& way, float shore);
    void TakeAway();

    void OnUpdate() override;
    static void Describe(Class<BringToBottomTileView>& c);

  private:
    Routine Introduce(Vec2 placeOfLift);
    void DropIn();
    void HangBack();
    void JumpOut();

    int tileId = 0;
    Object* cage = nullptr;  // where the creature belongs
    Vec2 seat;
    std::optional<TileMotion> motion;  // once it is free
};
