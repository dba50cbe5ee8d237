// The application's own answer to the back key: it asks whether to leave the game.
#pragma once

#include "engine/object/ClassInfo.h"

class ExitApplicationPrompt : public Component {
  public:
    void OnAndroidBackClickedMsg();
    static void Describe(Class<ExitApplicationPrompt>& c);

  private:
    bool isDialogActive = false;
};
