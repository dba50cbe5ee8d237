// The number of moves left pops with each change, and throbs when few are left.
#pragma once

#include "engine/object/ClassInfo.h"

class MovesNumber : public Component {
  public:
    void Show(bool isPanicking);
    void OnUpdate() override;

  private:
    float age = 1;  // seconds since the last change
    bool throbs = false;
};
