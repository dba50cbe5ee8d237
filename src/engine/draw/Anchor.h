// Keeps its object at a place of the screen, whatever the screen's shape.
#pragma once

#include "engine/object/Object.h"

class Anchor : public Component {
  public:
    Vec2 place{0.5f, 0.5f};  // a share of the frame above, from its lower left corner
    Vec2 offset;             // in units of that frame
    bool isSafe = true;      // measured within what no notch hides

    void Apply();

    void OnEnable() override { Apply(); }
    void OnLateUpdate() override { Apply(); }
    static void Describe(Class<Anchor>& c);
};
