// A place whose contents are made when it first shows: screens that few visits reach cost nothing until then, and may
// hold what a higher floor knows.
#pragma once

#include <string>

#include "engine/object/Object.h"

class MadeWhenShown : public Component {
  public:
    std::string contents;  // the name of a template

    void OnEnable() override;
    static void Describe(Class<MadeWhenShown>& c);

  private:
    bool isMade = false;
};
