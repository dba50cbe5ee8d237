// Walks off the loading screen.
#pragma once

#include <functional>

#include "engine/object/ClassInfo.h"

class LoadingCreature : public Component {
  public:
    float speed = 60;  // units a second

    // Tells of its arrival even where it stands there already.
    void WalkXTo(float x, std::function<void()> onComplete);
    static void Describe(Class<LoadingCreature>& c);
};
