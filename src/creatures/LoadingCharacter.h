// Walks in and dances while the game loads, and walks off when it is done.
#pragma once

#include <functional>

#include "engine/object/Object.h"

class Character;

class LoadingCharacter : public Component {
  public:
    // Tells of its arrival even where it stands there already: the game begins with it.
    void WalkXTo(float x, std::function<void()> onComplete);

    void OnStart() override;

  private:
    Character& Creature() const;
};
