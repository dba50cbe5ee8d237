// Scales its object so that all of `reference` shows on any screen: what lies below is laid out in these units.
#pragma once

#include "engine/object/Object.h"

class UiFrame : public Component {
  public:
    Vec2 reference{1080, 1920};  // a side of zero does not count
    Vec2 board;  // where it is set, this frames a board of that size that lies on the screen, and scales nothing

    Vec2 Size() const;      // what the screen shows, in units of the frame
    Rect SafeArea() const;  // the part of it that no notch hides, around the centre
    void Fit();

    void OnEnable() override { Fit(); }
    void OnLateUpdate() override { Fit(); }
    static void Describe(Class<UiFrame>& c);

  private:
    bool IsBoard() const { return board.x > 0; }
};
