// Leads to another screen as long as the player has a life to play with.
#pragma once

#include "ui/widgets/ButtonMenuTransitionEvent.h"

class LifeCheckerButton : public ButtonMenuTransitionEvent {
  public:
    LifeCheckerButton() { transition = MenuTransition::Play; }
    void OnClick() override;
    static void Describe(Class<LifeCheckerButton>& c) { c.Include<ButtonMenuTransitionEvent>(); }
};
