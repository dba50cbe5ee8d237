// Leads to another of the game's screens when its object is clicked.
#pragma once

#include "engine/object/ClassInfo.h"
#include "ports/ScreenFlowPort.h"

class ButtonMenuTransitionEvent : public Component {
  public:
    MenuTransition transition = MenuTransition::Null;

    virtual void OnClick();
    static void Describe(Class<ButtonMenuTransitionEvent>& c);
};
