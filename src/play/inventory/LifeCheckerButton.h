// Asks for another screen when its object is clicked, as long as the player may play.
#pragma once

#include "engine/object/ClassInfo.h"
#include "ports/ScreenFlowPort.h"

class LifeCheckerButton : public Component {
  public:
    MenuTransition transition = MenuTransition::Play;

    void OnClick();
    static void Describe(Class<LifeCheckerButton>& c);
};
