// Put on what people read or wait at, like a dialog: while it shows and nobody touches the screen, half the pictures
// are enough, and the phone stays cool.
#pragma once

#include "engine/object/Object.h"

class StillScreen : public Component {
  public:
    static bool IsAnyShown();

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Class<StillScreen>&) {}
};
