// A newcomer's first coins. Who installed the game before the date in the settings gets them as often as those say, or
// what he holds as often, where the settings have changed since.
#pragma once

#include "core/SingleInstance.h"

class ApplyCoinMultiplier : public SingleInstance<ApplyCoinMultiplier> {
  public:
    void OnBegin() override;

  private:
    void FindInstallDate();
    Routine AskServer();
    void GiveCoins();
};
