// The water below the islands: its colour changes on the journey, waves drift and bob.
#pragma once

#include "engine/draw/Drawable.h"

class PinchPan;
class WaterTextureAnimator;

class MapSea : public Drawable {
  public:
    void OnCreate() override;
    const Affine& Place() const override;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<MapSea>& c);

  private:
    void DrawWaves(Batcher& batcher, int seed, Vec2 drift) const;

    Handle<const PinchPan> camera;
    Handle<const WaterTextureAnimator> water;
};
