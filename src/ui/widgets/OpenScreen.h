// Opens a screen of the catalogue when its object is clicked.
#pragma once

#include <string>

#include "engine/object/ClassInfo.h"

class OpenScreenOnClick : public Component {
  public:
    std::string screen;  // "GUI_SettingsDialog"

    void OnOpenScreenMsg();
    static void Describe(Class<OpenScreenOnClick>& c);
};
