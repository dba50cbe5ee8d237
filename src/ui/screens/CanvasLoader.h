// Hosts one canvas screen: its layer, its order, and units in which the whole screen fits.
#pragma once

#include "engine/object/Object.h"

class UIScreenBase;

class CanvasLoader : public Component {
  public:
    // Wider than this, a canvas keeps its height and gains width; narrower, it keeps its width.
    static constexpr float narrowestKeptHeight = 0.5625f;

    void SetScreenCanvasData(UIScreenBase& hostedScreen);
    UIScreenBase* Screen() const { return screen.Get(); }

    static void Describe(Class<CanvasLoader>& c);

  private:
    Handle<Object> content;
    Handle<UIScreenBase> screen;
};
