// All lightning in the air: bolts that join two places, and thin sparks that circle in from outside of the screen.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "engine/draw/Line.h"
#include "engine/draw/Sprite.h"

class Bolts : public Drawable {
  public:
    float duration = 0.4f;  // seconds
    float sparkRadius = 1250;

    // Places in the world.
    void Strike(Vec2 from, Vec2 to);
    void Spark(Vec2 to);

    void OnUpdate() override;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return {}; }
    static void Describe(Class<Bolts>& c);

  private:
    // In units of the object.
    struct Bolt {
        Vec2 from;
        Vec2 to;
        float life;
        float age = 0;
        bool isFlipped = false;
    };
    struct Circling {
        Vec2 to;
        float life;
        float angle;  // radians
        float turnSpeed;
        float hue;
    };

    std::vector<Bolt> bolts;
    std::vector<Circling> sparks;
    Sprite picture;
    Line line;
};
