// A row of the level's dialogs: what is asked, and how far the player came.
#pragma once

#include "play/hud/ObjectiveIcon.h"

class ElementLevelObjective : public Component {
  public:
    Handle<ObjectiveIcon> icon;
    Handle<Label> description;
    Handle<Label> remainingText;
    Handle<Object> passed;
    Handle<Object> failed;

    void SetObjective(const LevelObjective& objective);
    void SetScoreObjective(int score);
    void SetRemaining(int remaining);  // during play
    void SetGameOver(int remaining);

    void OnEnable() override;
    static void Describe(Class<ElementLevelObjective>& c);
};
