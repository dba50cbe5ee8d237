// Moves its object softly to and fro around where it rests: boats, palms, clouds, titles.
#pragma once

#include "engine/object/Object.h"

class Sway : public Component {
  public:
    Vec2 reach;        // how far it goes to each side
    float angle = 0;   // how far it turns, in degrees
    float scale = 0;   // how much it grows and shrinks
    float period = 4;  // seconds for one way there and back
    float phase = 0;   // a share of the period, so that neighbours differ
    double ahead = 0;  // of game time, in seconds

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<Sway>& c);

  private:
    Vec2 restPosition;
    Vec2 restScale;
    float restRotation = 0;
};
