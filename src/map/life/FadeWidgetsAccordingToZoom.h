// Small things that only a near view can show fade in as the map comes closer.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"

class FadeWidgetsAccordingToZoom : public Component {
  public:
    Handle<Object> monitorTransform;  // its scale is the zoom; unset: the map's
    float scaleWhenStartFadingIn = 0.3f;
    float scaleWhenFullyOpaque = 0.6f;

    float AlphaAt(float zoom) const;

    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<FadeWidgetsAccordingToZoom>& c);

  private:
    std::vector<Handle<Drawable>> widgets;  // avatars are seen from everywhere
};
