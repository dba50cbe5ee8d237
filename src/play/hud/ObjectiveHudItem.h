// One objective of the running level, with what is left of it.
#pragma once

#include "play/hud/ObjectiveIcon.h"

class ObjectiveHudItem : public Component {
  public:
    Handle<ObjectiveIcon> icon;
    Handle<Label> remainingLabel;
    Handle<Object> passed;

    void SetObjective(const LevelObjective& objective, int remaining);
    void Update(int remaining, float delay);  // with a pulse
    static void Describe(Class<ObjectiveHudItem>& c);

  private:
    Routine UpdateLater(int remaining, float delay, int ownGame);
    void ShowRemaining(int remaining);

    int game = 0;  // what is still on its way belongs to one
};
