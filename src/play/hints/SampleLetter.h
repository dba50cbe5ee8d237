// A letter of the player's language on a tile, for pictures that explain letters.
#pragma once

#include "engine/text/Label.h"

class SampleLetter : public Component {
  public:
    Handle<Label> letter;
    Handle<Label> points;
    float rarity = 0;  // 0: among those worth least, 1: among those worth most

    void OnEnable() override;
    static void Describe(Class<SampleLetter>& c);
};
