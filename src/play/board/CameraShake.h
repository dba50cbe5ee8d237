// Shakes its object whenever a message of that name says how strongly.
#pragma once

#include "engine/object/Object.h"

class Notification;

class CameraShake : public Component {
  public:
    float decay = 1;  // how much weaker it gets in a second
    float shakeFactor = 1;
    float maxIntensity = 100;

    float Intensity() const { return intensity; }

    void OnStart() override;
    void OnUpdate() override;
    static void Describe(Class<CameraShake>& c);

  private:
    void OnCameraShake(const Notification& note);
    void OnGamePause();

    float intensity = 0;  // how far the object strays, in its own units
    Vec2 originPosition;
};
