// A star that the player has just earned: it falls onto its place out of the air.
#pragma once

#include "engine/object/ClassInfo.h"

class StarLight : public Component {
  public:
    static constexpr float fallTime = 0.5f;
    float startScale = 10;

    void Strike(float delay = 0);
    static void Describe(Class<StarLight>& c) { c.Field("startScale", &StarLight::startScale); }
};
