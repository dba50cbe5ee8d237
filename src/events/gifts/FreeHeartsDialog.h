// Announces each period of free hearts once, and leaves with it.
#pragma once

#include "play/launch/Feature.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"

class FreeHeartsDialog : public UIScreenBase {
  public:
    static Feature AsFeature();

    void ShowData() override;
    static void Describe(Class<FreeHeartsDialog>& c);

  private:
    Handle<Countdown> endsInLabel;
};
