// Places a block of widgets in a box of the screen and shrinks it until it fits. Lengths are shares of a screen that
// is 1024 high, whatever the screen's size.
#pragma once

#include "engine/object/Object.h"

enum class AnchorSide { BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center };
constexpr auto EnumNames(AnchorSide) {
    return std::to_array<std::string_view>(
        {"BottomLeft", "Left", "TopLeft", "Top", "TopRight", "Right", "BottomRight", "Bottom", "Center"});
}

struct MarginValue {
    float value = 0;
    bool isFromCenter = false;  // else from the edge
};
void DescribeRecord(auto& r, MarginValue& m) {
    r("value", m.value);
    r("isFromCenter", m.isFromCenter);
}

// Widgets that bound the area; without one, the screen does.
struct Edges {
    Handle<Object> top, bottom, left, right;
};
void DescribeRecord(auto& r, Edges& e) {
    r("top", e.top);
    r("bottom", e.bottom);
    r("left", e.left);
    r("right", e.right);
}

struct Margins {
    MarginValue top, bottom, left, right;
    Edges edges;
};
void DescribeRecord(auto& r, Margins& m) {
    r("top", m.top);
    r("bottom", m.bottom);
    r("left", m.left);
    r("right", m.right);
    r("edges", m.edges);
}

class FitToMargins : public Component {
  public:
    // What lies around may still be settling in the first frames.
    static constexpr int CALCULATION_FRAMES = 3;

    AnchorSide anchorPortrait = AnchorSide::Center;
    AnchorSide anchorLandscape = AnchorSide::Center;
    Handle<Object> contentTransform;  // unset: its own object
    Margins portraitMargins;
    Margins landscapeMargins;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    static void Describe(Class<FitToMargins>& c);

  private:
    void OnOrientationChanged() { _calculateFramesLeft = CALCULATION_FRAMES; }
    void Fit();
    Vec2 HalfSizeOfContent() const;

    int _calculateFramesLeft = 0;
};
