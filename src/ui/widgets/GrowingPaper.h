// A panel as high as what it shows: one part hangs from its upper edge, the other stands on the lower.
#pragma once

#include "engine/draw/Sprite.h"

class GrowingPaper : public Component {
  public:
    Handle<Object> top;
    Handle<Object> bottom;

    void SetHeight(float height, float rise = 0);  // above the middle
    void OnCreate() override;                      // as high as its picture was drawn
    static void Describe(Class<GrowingPaper>& c);
};
