// The banner of a level's big moments: it slides in from above and leaves again.
#pragma once

#include "engine/text/Label.h"

class Notification;

class LevelNotification : public Component {
  public:
    Handle<Label> label;
    Handle<Object> feast;  // around the ribbon when all goals are reached
    Vec2 offScreenPos{0, 1400};
    Vec2 targetPos{0, 0};

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<LevelNotification>& c);

  private:
    void OnLevelNotification(const Notification& note);
    void OnGameStart() { hasToldOfGoals = false; }

    Vec2 start;
    float age = 10;
    bool hasToldOfGoals = false;
};
