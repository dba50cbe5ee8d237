// Covers the screen while the game waits for something that must not be interrupted. Each request to show needs
// its release.
#pragma once

#include "core/SingleInstance.h"
#include "engine/draw/Panel.h"

class UIBlockingThrobbler : public SingleInstance<UIBlockingThrobbler> {
  public:
    static constexpr float FULLY_OPAQUE = 0.5f;
    static constexpr float FULLY_TRANSPARENT = 0;
    static constexpr float FADE_TIME = 0.5f;

    bool IsDown() const { return count > 0; }

    void OnStart() override;
    static void Describe(Class<UIBlockingThrobbler>& c);

  private:
    void OnShow();
    void OnHide();
    void FadeTo(float alpha);
    void SetAlpha(float alpha);
    Routine Fade(float alpha);

    Handle<Panel> sceneFader;
    Handle<Panel> spinner;  // comes in with the cover, and all of it
    Handle<Object> content;
    RoutineId fade;
    int count = 0;
};
