// Explains what fills the piggy bank, and what breaking it costs.
#pragma once

#include "ui/screens/UIScreenBase.h"

class UIPiggyBankDialog : public UIScreenBase {
  public:
    void ShowData() override;
    static void Describe(Class<UIPiggyBankDialog>& c) { c.Include<UIScreenBase>(); }
};
