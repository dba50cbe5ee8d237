/*
 * Scales its object with the height of the UiFrame above it, between least and most, checking
 * again in each late update.
 */
#include "ui/layout/TallScreenScale.h"

#include <algorithm>

#include "engine/draw/UiFrame.h"

REGISTER(TallScreenScale);

void TallScreenScale::Describe(Class<TallScreenScale>& c) {
    c.Field("least", &TallScreenScale::least);
    c.Field("most", &TallScreenScale::most);
}

void TallScreenScale::OnLateUpdate() {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    if (!frame) return;
    constexpr float usualHeight = 1920;
    // With 1 and 1.2, a height of 2160 gives 1.125, 2400 gives 1.25 cut to 1.2, and 1600 stays at
    // 1. Least must not exceed most, as std::clamp requires.
    const float scale = std::clamp(least * frame->Size().y / usualHeight, least, most);
    if (Host().Scale().x != scale) Host().SetScale(scale);
}
