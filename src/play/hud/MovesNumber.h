// The number of moves left pops with each change. When few are left it throbs, and the disc under it reddens.
#pragma once

#include "engine/object/ClassInfo.h"

class MovesNumber : public Component {
  public:
    void Show(bool isPanicking);
    void OnUpdate() override;

  private:
    float age = 1;  // seconds since the last change
    float alarm = 0;
    bool throbs = false;
};
