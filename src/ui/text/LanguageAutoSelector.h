// Chooses the language of a first run, before any text shows.
#pragma once

#include "engine/object/ClassInfo.h"

class LanguageAutoSelector : public Component {
  public:
    static bool has_internet();  // any network at all
    void OnCreate() override;
};
