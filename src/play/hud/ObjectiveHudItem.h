// One objective of the running level, with what is left of it.
#pragma once

#include "play/hud/ObjectiveIcon.h"

class ObjectiveHudItem : public Component {
  public:
    Handle<ObjectiveIcon> icon;
    Handle<Label> remainingLabel;
    Handle<Object> passed;

    void SetObjective(const LevelObjective& objective, int remaining);
    void Update(int remaining);  // with a pulse
    static void Describe(Class<ObjectiveHudItem>& c);

  private:
    void ShowRemaining(int remaining);
};
