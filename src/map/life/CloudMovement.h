// A cloud that crosses the map, again and again. Over a level that the player looks at closely it turns thin.
#pragma once

#include "engine/object/Object.h"

class Notification;
class Panel;

class CloudMovement : public Component {
  public:
    static constexpr float ZOOMED_IN_ALPHA = 0.4f;
    static constexpr float CLOUD_X_RANGE = 2400;

    float minSpeed = 100;  // units a second
    float maxSpeed = 200;
    float minY = 1000;
    float maxY = 1100;
    bool comesInFromLeftOfMap = false;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnDestroy() override;
    static void Describe(Class<CloudMovement>& c);

  private:
    void Reset();
    void OnMapZoomedIn(const Notification& note);
    void OnMapZoomedOut();
    void FadeTo(float alpha, float seconds);

    Handle<Panel> cloud;
    float currentSpeed = 0;
    float direction = 1;
    float originalAlpha = 1;
    int fade = 0;
};
