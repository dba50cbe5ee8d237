// Texts and pictures that come and go by their opacity, in game time. A fade ends with its host.
#pragma once

#include <functional>

#include "engine/draw/Drawable.h"

namespace TextFadeUtils {

// Ends exactly at `endAlpha`.
void FadeText(Drawable& text, float initAlpha, float endAlpha, float time, Component& host,
              std::function<void()> OnComplete = {});
// Out from full, or in from nothing. It stops a step before the end.
void FadeImage(Drawable& img, bool fadeAway, float time, Component& host, std::function<void()> OnComplete = {});
void SetAlpha(Drawable& text, float alpha);

}  // namespace TextFadeUtils
