// What becomes of an object when it is switched off, except while the application quits.
#pragma once

#include "engine/object/Component.h"

class DespawnOnDisable : public Component {
  public:
    void OnDisable() override;
};

class DestroyOnDisable : public Component {
  public:
    void OnDisable() override;
};
