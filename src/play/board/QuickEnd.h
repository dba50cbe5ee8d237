// The bonuses of a won level can take long: each touch makes them quicker, and nothing is lost by it.
#pragma once

#include "engine/object/Object.h"

class QuickEnd : public Component {
  public:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

  private:
    void Begin() { isRunning = true; }
    void Stop();

    bool isRunning = false;
    float pace = 1;
};
