// Lets what lies below live on while the game stands still: figures, particles and what sways.
#pragma once

#include "engine/object/Object.h"

class AwakeInPause : public Component {
  public:
    void OnUpdate() override;
};
