// The lift that brings a caged creature: it comes down on its rope, lets the creature drop, and is pulled up again.
#pragma once

#include <functional>

#include "core/pool/PoolObject.h"

class BringToBottomAnimationProp : public PoolObject {
  public:
    Handle<Object> door;  // the floor that the creature stands on; hangs down at 0 degrees, closes at 90
    Handle<Object> seat;  // holds the creature

    void Animate(std::function<void()> onDoorOpen);

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<BringToBottomAnimationProp>& c);

  private:
    Routine Visit(std::function<void()> onDoorOpen);
    void OnDespawnTiles() { Despawn(); }
};
