// The cover that hides changes of screen. The first scene comes out of the dark; from then on clouds close over the
// picture from both sides and part over the next one.
#pragma once

#include <functional>
#include <vector>

#include "core/SingleInstance.h"
#include "engine/draw/Sprite.h"
#include "ui/screens/DialogProtocol.h"

class SceneFader : public SingleInstance<SceneFader> {
  public:
    static constexpr float FADE_TIME = 0.5f;
    // The player is on his way elsewhere, or not there yet.
    static bool IsCoveringAnything() { return Find() && Find()->Host().IsActive(); }
    // Neither clouds nor dialogs are over the scene: what comes by itself can be seen.
    static bool IsSceneClear() { return !IsCoveringAnything() && !ScreenStack::IsAnyOpen(); }

    std::vector<Handle<Sprite>> clouds;  // where they lie when all is covered; those in front come last
    Color sky;                           // behind them

    // Of the place that the player goes to.
    void SetSky(Color newSky, Color cloudColor);

    // Game time. A new fade takes over from what is covered now, and the old one's completion never comes.
    void FadeToBlack(std::function<void()> onComplete = {}, float fadeTime = FADE_TIME, float fadeDelay = 0);
    // Nothing happens where all is clear already.
    void FadeToScene(std::function<void()> onComplete = {}, float fadeTime = FADE_TIME, float fadeDelay = 0);

    void OnBegin() override;
    void OnStart() override;
    void OnUpdate() override;
    static void Describe(Class<SceneFader>& c);

  private:
    void TakeTouches(bool isOn);
    void FadeTo(float share, float fadeTime, float fadeDelay, std::function<void()> onComplete);
    void Cover(float share);
    void PlaceClouds();

    int _fade = 0;  // the number of the newest
    float _covered = 1;
    bool _isDark = true;         // until the first scene is there
    std::vector<Vec2> _resting;  // the clouds' places when all is covered
    float _drift = 0;            // seconds
};
