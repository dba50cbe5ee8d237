// Takes a part of the level's displays out of view when the door has closed.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class HudPartHider : public Component {
  public:
    float yPosWhenHidden = 1500;

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<HudPartHider>& c) { c.Field("yPosWhenHidden", &HudPartHider::yPosWhenHidden); }

  private:
    void OnBoardDoorClosed();
    void OnLaunchLevel() { OnEnable(); }

    Vec2 shownPlace;
    int slide = 0;
};
