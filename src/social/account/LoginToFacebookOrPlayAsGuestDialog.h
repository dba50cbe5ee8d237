// The offer to log in, once. Whoever plays as a guest isn't asked again.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

class LoginToFacebookOrPlayAsGuestDialog : public UIScreenBase {
  public:
    static bool IsWanted();  // to be offered when there is a connection
    static bool IsDue();

    void ShowData() override;
    void OnPlayAsGuestButtonClickedMsg();
    static void Describe(Class<LoginToFacebookOrPlayAsGuestDialog>& c);

  private:
    Handle<Label> label;
};
