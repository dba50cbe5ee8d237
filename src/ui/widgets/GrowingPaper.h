// A panel as high as what it shows: one part hangs from its upper edge, the other stands on the lower.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class GrowingPaper : public Component {
  public:
    Handle<Object> top;
    Handle<Object> bottom;

    // With a text it hangs from its own place, and follows what is written.
    Handle<Label> text;
    float aroundText = 0;  // what else needs room

    void SetHeight(float height, float rise = 0);  // above the middle
    void OnCreate() override;                      // as high as its picture was drawn
    void OnLateUpdate() override;
    static void Describe(Class<GrowingPaper>& c);
};
