// The sign behind the last island: more will come.
#pragma once

#include "engine/text/Label.h"

class WorkInProgressClick : public Component {
  public:
    Handle<Label> label;

    void UpdateLabel();
    void OnClick();
    void OnEnable() override { UpdateLabel(); }
    static void Describe(Class<WorkInProgressClick>& c);
};
