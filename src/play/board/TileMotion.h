// How the picture of a tile gets from place to place. It knows only time, so it is as smooth as the display.
#pragma once

#include <array>
#include <span>

#include "core/tween/Easing.h"
#include "engine/base/Geometry.h"

class TileMotion {
  public:
    explicit TileMotion(Vec2 start) : place(start) {}

    Vec2 Place() const { return place; }
    float Angle() const { return angle; }  // it turns once it is thrown
    bool IsMoving() const { return kind != Kind::Rest; }
    bool IsThrown() const { return kind == Kind::Thrown; }

    // Faster and faster over the whole way, from where it is.
    void Fall(std::span<const Vec2> nodes, float delay, float seconds);
    // Also below the end of its way, down to that height.
    void FallOnTo(float height);
    void Glide(Vec2 target, float seconds, Ease newEase);
    void GlideAndReturn(Vec2 target, float seconds);  // for the whole of it
    void ThrowOff();                                  // the board, up and to any side
    void Drift(Vec2 target) { place = target; }

    // True when it has just arrived from a fall.
    bool Advance(float seconds);

  private:
    enum class Kind { Rest, Fall, Glide, Return, Thrown };
    void Begin(Kind newKind, float newDelay, float seconds);
    void AddNode(Vec2 node);
    Vec2 Along(float distance) const;

    Kind kind = Kind::Rest;
    Ease ease = Ease::linear;  // of a glide
    Vec2 place;
    Vec2 velocity;
    float spin = 0;
    float angle = 0;
    // A way crosses each row once, with a turn at most in each.
    std::array<Vec2, 20> nodes;
    int nodeCount = 0;
    float length = 0;
    float covered = 0;
    float delay = 0;
    float duration = 0;
    float age = 0;
};
