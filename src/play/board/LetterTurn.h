// A tile of a match gathers itself, hops, and lands as a letter. All that is seen of it follows from its age.
#pragma once

#include "engine/base/Geometry.h"

class LetterTurn {
  public:
    static constexpr float landsAfter = 22 / 60.0f;  // seconds

    // Swells at once, with all of its match. The rest may come a little later.
    void Begin(float newDelay) { age = 0, delay = newDelay; }
    // True when it has just landed.
    bool Advance(float seconds);

    bool IsUnderWay() const { return Frame() < 24; }
    bool IsInAir() const { return Frame() > 6 && Frame() < 22; }
    bool ShowsLetter() const { return Frame() >= 12; }  // before, it is the tile that it was
    float SecondsSince() const;                         // it lies there as a letter

    Vec2 Scale() const;       // as it gathers itself, without the turn
    float FaceWidth() const;  // as a share; nothing while it is seen from the side
    float SideWidth() const;  // what a letter shows of its side meanwhile, in units
    float Height() const;     // of the hop, in units
    float Light() const;      // behind it, from 0 to 1
    float Spray() const;      // how far its splinters have come; 0 and 1: there are none

  private:
    float Frame() const { return (age - delay) * 60; }
    float Angle() const;  // a right angle from the side

    float age = 10;
    float delay = 0;
};
