/*
 * Ties the alpha of the drawables below its object to the scale of a watched object, frame by
 * frame. They are gathered at each enabling, so one added later joins at the next.
 */
#include "map/life/FadeWidgetsAccordingToZoom.h"

#include "map/PinchPan.h"

REGISTER(FadeWidgetsAccordingToZoom);

void FadeWidgetsAccordingToZoom::Describe(Class<FadeWidgetsAccordingToZoom>& c) {
    c.Field("monitorTransform", &FadeWidgetsAccordingToZoom::monitorTransform);
    c.Field("scaleWhenStartFadingIn", &FadeWidgetsAccordingToZoom::scaleWhenStartFadingIn);
    c.Field("scaleWhenFullyOpaque", &FadeWidgetsAccordingToZoom::scaleWhenFullyOpaque);
}

float FadeWidgetsAccordingToZoom::AlphaAt(float zoom) const {
    // With the defaults a zoom of 0.45 gives 0.15 / 0.3 = 0.5. The two scales must differ, as
    // their difference is the divisor.
    return std::clamp((zoom - scaleWhenStartFadingIn) / (scaleWhenFullyOpaque - scaleWhenStartFadingIn), 0.0f, 1.0f);
}

void FadeWidgetsAccordingToZoom::OnEnable() {
    widgets.clear();
    for (Drawable* widget : Host().GetAllInChildren<Drawable>(Search::All)) {
        if (widget->Host().Tag() != "Avatar") widgets.emplace_back(widget);
    }
    const PinchPan* camera = Host().GetInParents<PinchPan>();
    if (!monitorTransform && camera) monitorTransform = camera->world;
    // Sets the alpha at once rather than leaving the old one until the next update.
    OnUpdate();
}

void FadeWidgetsAccordingToZoom::OnUpdate() {
    if (!monitorTransform) return;
    const float alpha = AlphaAt(monitorTransform->Scale().x);
    for (const auto& widget : widgets) widget->color.a = alpha;
}
