// Logs in at the social network. `origin` tells the makers where players like to do so.
#pragma once

#include <string>

#include "engine/object/ClassInfo.h"

class LoginButton : public Component {
  public:
    std::string origin = "menu";

    void OnClickLogin();
    static void Describe(Class<LoginButton>& c);
};
