// A thing that a creature holds: it stays in its hand, or over its head, whatever the creature does.
//
//     { "use": "creatures/Creature",
//       "components": [{ "type": "Character", "idlesWith": "HoldOut" }],
//       "children": [{ "name": "mug", "components": [{ "type": "Sprite", "image": "mug" }, { "type": "Held" }] }] }
//
// The thing lies directly below the creature; its own position is counted from the hand. These clips go with it:
//
//     HoldUp     both arms up, dancing: a star, a sign      grip "overhead"
//     HoldOut    the right arm out: a mug, a letter         grip "armRight/hand"
//     Read       a book before its belly                grip "front"
//     HoldHigh   the right arm higher: a pole, a lantern    grip "armRight/hand"
//     Wave       a free hand, to who is looking
//     Catch      with both hands, out of the air; then HoldUp
#pragma once

#include <string>

#include "engine/object/Object.h"

class Held : public Component {
  public:
    std::string grip = "armRight/hand";  // a part of the body

    void OnEnable() override;
    void OnLateUpdate() override;
    static void Describe(Class<Held>& c);

  private:
    const Object* hand = nullptr;  // lives as long as the creature
    Vec2 rest;                     // from the hand
};
