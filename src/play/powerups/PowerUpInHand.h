// The power-up in use, large above the board: it flies out of its button, waits where it shall be used, and strikes
// there or flies back.
#pragma once

#include "engine/draw/Image.h"
#include "engine/object/Object.h"

class PowerUpInHand : public Component {
  public:
    // Places in the world.
    void TakeFrom(Vec2 newButton, const Image& picture);
    void HoldOver(Vec2 place);
    float Strike();  // the seconds until it lands
    void PutAway(bool isUsed);

    void OnCreate() override;
    void OnUpdate() override;

  private:
    enum class Way { Holding, Striking, Returning };
    void Go(Way newWay, Vec2 place);

    Way way = Way::Holding;
    Vec2 rest;  // above the middle of the board, within its parent
    Vec2 button;
    Vec2 from;
    Vec2 to;
    float age = 0;
};
