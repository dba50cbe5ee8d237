// The factor of a letter, leaping up from its tile as it scores.
#pragma once

#include "core/pool/PoolObject.h"
#include "engine/text/Label.h"

class MultiplierNotification : public PoolObject {
  public:
    Handle<Label> label;

    void Leap(int multiplier, Object& parent, Vec2 place);

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<MultiplierNotification>& c);

  private:
    void OnDespawnTiles() { Despawn(); }

    float age = 0;
};
