// Gives the sprite beside it the colours of the crew's letters.
#pragma once

#include "engine/object/ClassInfo.h"

class CrewColors : public Component {
  public:
    void OnEnable() override;
};
