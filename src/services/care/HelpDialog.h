// Questions that players often have, with their answers.
#pragma once

#include "ui/screens/UIScreenBase.h"

class HelpDialog : public UIScreenBase {
  public:
    void ShowData() override {}
    static void Describe(Class<HelpDialog>& c) { c.Include<UIScreenBase>(); }
};
