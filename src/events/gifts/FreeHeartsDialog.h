// Announces each period of free hearts once, and leaves with it.
#pragma once

#include "engine/text/Label.h"
#include "play/launch/Feature.h"
#include "ui/screens/UIScreenBase.h"

class FreeHeartsDialog : public UIScreenBase {
  public:
    static Feature AsFeature();

    void ShowData() override;
    static void Describe(Class<FreeHeartsDialog>& c);

  private:
    Routine CountDown();

    Handle<Label> endsInLabel;
};
