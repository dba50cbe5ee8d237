// A label that shows one letter of a text: so the letter tiles in pictures speak the player's language.
#pragma once

#include <string>

#include "engine/object/ClassInfo.h"

class OneLetter : public Component {
  public:
    std::string of;  // the text's key
    int number = 0;  // goes round

    void OnEnable() override;
    static void Describe(Class<OneLetter>& c);
};
