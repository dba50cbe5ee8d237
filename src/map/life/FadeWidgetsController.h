// Fades a group of pictures in and out: the glow of an island, the glow of the level to play. What makes them pulse
// rests while they are hidden.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"

class Sway;

class FadeWidgetsController : public Component {
  public:
    float fadeTime = 0.1f;

    void FadeIn();
    void FadeOut();
    void UpdateAlpha(float alpha);
    void SetAlphaTweensEnabled(bool on);
    bool IsShowing() const { return isShowing; }

    void OnCreate() override;
    static void Describe(Class<FadeWidgetsController>& c);

  private:
    void Fade(float target, bool pulsesThen);

    std::vector<Handle<Drawable>> widgets;
    std::vector<Handle<Sway>> tweens;
    int animId = 0;
    float lastAlpha = 1;  // to return to
    bool isShowing = false;
};
