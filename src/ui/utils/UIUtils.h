// Small things that many screens do.
#pragma once

#include <functional>
#include <string_view>

#include "core/tween/MyTween.h"
#include "engine/draw/Drawable.h"
#include "engine/platform/Window.h"

namespace UIUtils {

inline float ScreenWidth() { return Window::Size().x; }  // in pixels

void ShowServerError(std::string_view error);
void MultiplayerNotPlayableYet();

// Everything below that can be touched or seen: dimmed and deaf, or back.
void EnableWidgets(Object& widgetContainer, bool isEnabled);
void EnableWidgetColliders(Object& widgetContainer, bool isEnabled);
void SetWidgetsAlpha(Object& widgetContainer, float newAlpha);

Routine DelayedActionCoroutine(std::function<void()> onComplete, float delay);

// Return the tween's id, or 0 for a widget that is not on the scene.
int FadeTo(Drawable& widget, float newAlpha, float time, ValueOptions options = {});
int ColorTo(Drawable& widget, Color newColor, float time, ValueOptions options = {});

// Takes over from `runningFade` where that stands, and switches the covering object off once it is clear.
int FadeCover(Object& covering, Drawable& sheet, float newAlpha, float time, int runningFade, bool useRealTime = false);

}  // namespace UIUtils
