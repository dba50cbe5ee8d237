// The water below the islands: its colour changes on the journey, waves come and go.
#pragma once

#include "engine/draw/Drawable.h"

class PinchPan;

class MapSea : public Drawable {
  public:
    void OnCreate() override;
    const Affine& Place() const override;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<MapSea>& c);

  private:
    const PinchPan* camera = nullptr;
};
