// The black cover that hides changes of screen. It begins black and clears when the first scene starts.
#pragma once

#include <functional>

#include "core/SingleInstance.h"
#include "engine/draw/Sprite.h"

class SceneFader : public SingleInstance<SceneFader> {
  public:
    static constexpr float FADE_TIME = 0.5f;

    // Game time. A new fade takes over from the present darkness, and the old one's completion never comes.
    void FadeToBlack(std::function<void()> onComplete = {}, float fadeTime = FADE_TIME, float fadeDelay = 0);
    // Nothing happens where all is clear already.
    void FadeToScene(std::function<void()> onComplete = {}, float fadeTime = FADE_TIME, float fadeDelay = 0);

    void OnStart() override;

  private:
    static constexpr float FULLY_OPAQUE = 1;
    static constexpr float FULLY_TRANSPARENT = 0;

    void TakeTouches(bool isOn);
    void FadeTo(float alpha, float fadeTime, float fadeDelay, std::function<void()> onComplete);

    int _animId = 0;  // of the running fade
};
