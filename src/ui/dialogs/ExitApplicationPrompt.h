// The application's own answer to the back key: on the map and in the main menu it asks whether to leave the game.
#pragma once

#include "engine/object/ClassInfo.h"

class ExitApplicationPrompt : public Component {
  public:
    void OnAndroidBackClickedMsg();
    static void Describe(Class<ExitApplicationPrompt>& c);
};
