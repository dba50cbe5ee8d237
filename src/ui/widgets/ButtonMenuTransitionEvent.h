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

// For screens that show friends: who isn't logged in is asked to.
class ButtonMenuTransitionEventWithFacebookRequired : public ButtonMenuTransitionEvent {
  public:
    void OnClick() override;
    void OnEnable() override;  // without a network of friends it isn't there
    static void Describe(Class<ButtonMenuTransitionEventWithFacebookRequired>& c) {
        c.Include<ButtonMenuTransitionEvent>();
    }
};
