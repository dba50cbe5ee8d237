// A creature at the results of a level: it rejoices and dances over a win, and shakes its head over a loss.
#pragma once

#include "engine/object/Object.h"

class GameOverCharacterAnimationTrigger : public Component {
  public:
    void OnEnable() override;
};
