// Lets a tiled picture flow past, or carries its object along and brings it back on the other side.
#pragma once

#include "engine/object/Object.h"

class Sprite;

class Drift : public Component {
  public:
    Vec2 speed;      // units a second
    float span = 0;  // the width that a carried object crosses; zero: the picture flows instead

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<Drift>& c);

  private:
    Handle<Sprite> sprite;
};
