// Friends who stand beside each other, on a ribbon or the edge of a paper. No two are alike. They hop onto it one after
// the other when the row is switched on, and can be touched with words or clips from then on.
//
//     { "name": "friends", "components": [{ "type": "CreatureRow", "friends": ["left/creature", "right/creature"] }],
//       "children": [{ "name": "left", "position": [-266, 0], "scale": 1.42,
//                      "children": [{ "use": "creatures/Creature" }] }, ...] }
//
// Each stands in a place of its own, which carries its size.
#pragma once

#include <vector>

#include "engine/object/Object.h"

class Character;

class CreatureRow : public Component {
  public:
    std::vector<Handle<Character>> friends;
    float delay = 0.25f;  // until the first one hops, in seconds
    float step = 0.12f;   // between two of them

    // Everybody jumps, for instance because the player goes on.
    void HopTogether();

    void OnEnable() override;
    static void Describe(Class<CreatureRow>& c);

  private:
    void HopOn(const Handle<Character>& creature, float wait);
};
