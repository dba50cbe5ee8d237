// The player may leave an address, and gets some coins for it. News of the makers lead here.
#pragma once

#include <string_view>

#include "engine/input/TextField.h"
#include "ui/screens/UIScreenBase.h"

class RegisterEmailDialog : public UIScreenBase {
  public:
    static bool IsAddress(std::string_view text);

    void ShowData() override;
    void OnSignupButtonClickedMsg();
    static void Describe(Class<RegisterEmailDialog>& c);

  private:
    Handle<TextField> emailField;
};
