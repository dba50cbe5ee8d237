// Beside a CharacterMaskSetter: the creature sleeps where it stands.
#pragma once

#include "engine/object/ClassInfo.h"

class Dozing : public Component {
  public:
    void OnStart() override;
};
