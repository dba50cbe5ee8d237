// Asks for the name that other players see, before the first league.
#pragma once

#include "engine/input/TextField.h"
#include "ui/screens/UIScreenBase.h"

class UISetNameForLeaderboardDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void OnOkButtonClickedMsg();
    static void Describe(Class<UISetNameForLeaderboardDialog>& c);

  private:
    Handle<TextField> nameField;
};
