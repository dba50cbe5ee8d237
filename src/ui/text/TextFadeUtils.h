// Fades that run on a component of the caller's and end with it.
#pragma once

#include <functional>

#include "engine/draw/Drawable.h"

namespace TextFadeUtils {

// Opacities are held to what can be seen, from 0 to 1; times are game seconds.
void FadeText(Drawable& text, float initAlpha, float endAlpha, float time, Component& host,
              std::function<void()> OnComplete = {});
// From fully there to gone, or back. A step beyond the end isn't taken.
void FadeImage(Drawable& img, bool fadeAway, float time, Component& host, std::function<void()> OnComplete = {});
void SetAlpha(Drawable& text, float alpha);

}  // namespace TextFadeUtils
