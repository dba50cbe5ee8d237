// What passes over the islands: clouds with their shadows along the edges of the map, and gulls.
#pragma once

#include "engine/draw/Drawable.h"

class PinchPan;

class MapSky : public Drawable {
  public:
    void OnCreate() override;
    const Affine& Place() const override;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<MapSky>& c);

  private:
    const PinchPan* camera = nullptr;
};
