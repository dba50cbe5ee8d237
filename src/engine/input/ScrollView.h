// Lets a finger move `content` within the panel of the same object, with momentum, back from beyond its ends.
#pragma once

#include "engine/input/TouchArea.h"

class ScrollView : public Component, public TouchListener {
  public:
    Handle<Object> content;  // its place at the start is the beginning
    Vec2 reach;              // how far it can go along each axis, in units; of either sign

    // From 0 at the beginning to 1 at the end, along the longer way.
    float Progress() const;
    void SetProgress(float share);

    void OnCreate() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vec2 pixels) override;
    void OnUpdate() override;
    static void Describe(Class<ScrollView>& c);

  private:
    Vec2 Held(Vec2 offset) const;  // within the reach
    void Move(Vec2 newOffset);

    Vec2 start;
    Vec2 offset;
    Vec2 speed;    // units a second
    Vec2 dragged;  // in this frame
    bool isHeld = false;
};
