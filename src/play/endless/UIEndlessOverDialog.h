// How far the player came in an endless game, and the way to another one.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

class UIEndlessOverDialog : public UIScreenBase {
  public:
    Handle<Label> round;
    Handle<Label> bestRound;

    void Init();
    void OnClickReplay() { Leave(true); }
    void OnClickClose() { Leave(false); }

    void ShowData() override {}
    static void Describe(Class<UIEndlessOverDialog>& c);

  private:
    void Leave(bool playsAgain);
};
