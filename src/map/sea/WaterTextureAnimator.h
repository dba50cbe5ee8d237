// Lets the water drift: two layers of waves, and two of distortion that make them bob and fade.
#pragma once

#include "engine/object/Object.h"

class WaterTextureAnimator : public Component {
  public:
    // Each a second.
    Vec2 distortionMap1ScrollSpeed{1, 1};
    Vec2 distortionMap2ScrollSpeed{1, 1};
    Vec2 waves1ScrollSpeed{1, 1};
    Vec2 waves2ScrollSpeed{1, 1};

    // How far each has come.
    Vec2 distortion1;
    Vec2 distortion2;
    Vec2 waves1;
    Vec2 waves2;

    void OnUpdate() override;
    static void Describe(Class<WaterTextureAnimator>& c);
};
