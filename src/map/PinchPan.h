// The camera of the maps: one finger moves the map and lets it glide on, two fingers zoom around their middle.
// The map stays within its ends; pulled beyond them it comes back.
#pragma once

#include "core/tween/Easing.h"
#include "engine/input/TouchArea.h"

// The map on its way into clouds or out of them: nearer than fingers may bring it, or moved up beyond its ends.
struct MapPassage {
    float nearness = 1;
    float rise = 0;  // in units of the frame
};

class PinchPan : public Component, public TouchListener {
  public:
    static constexpr float ZOOM_IN_THRESHOLD = 0.45f;

    Handle<Object> world;  // what moves: its place is the pan, its scale the zoom
    float height = 0;      // of the map
    float absMinScaleFor4IsTo3 = 1;
    float absMinScaleFor16IsTo9 = 0.31f;
    float absMaxScale = 1;
    float footer = 0;  // what covers the lower end of the screen, in units of the frame

    bool IsZoomedOut() const { return zoom < ZOOM_IN_THRESHOLD; }
    float Zoom() const { return zoom; }
    bool IsFlying() const { return flight != 0; }
    Rect Seen() const;  // of the map, in its units

    // Places are in units of the map.
    void MoveInstantly(float scale, Vec2 place);
    void ZoomToPoint(float scale, Vec2 place, float seconds, Ease ease = Ease::easeInOutCubic);

    // Around that place; the next one begins where it is told to.
    void Pass(MapPassage from, MapPassage to, Vec2 around, float seconds, Ease ease);

    void OnEnable() override { passage = {}; }
    void OnPress(bool isDown) override;
    void OnDrag(Vec2 pixels) override;
    void OnUpdate() override;
    static void Describe(Class<PinchPan>& c);

  private:
    Vec2 FrameSize() const;
    Vec2 ToFrame(Vec2 pixel) const;
    float HeldZoom(float wanted) const;
    Vec2 Held(Vec2 wanted) const;
    void ZoomAround(Vec2 framePoint, float newZoom);
    bool IsHeld() const { return fingers > 0; }
    void Pinch();
    void Glide(float seconds);
    void Apply();

    Vec2 pan;
    float zoom = 0.8f;
    MapPassage passage;
    Vec2 passedPlace;
    Vec2 speed;    // units of the frame a second
    Vec2 dragged;  // in this frame
    Vec2 pinchMiddle;
    float pinchDistance = 0;  // 0 while nobody pinches
    int flight = 0;
    int fingers = 0;  // that hold the map
    bool wasZoomedOut = false;
};
