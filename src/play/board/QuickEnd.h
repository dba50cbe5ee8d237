// The bonuses of a won level can take long. They get quicker by themselves, with each round of them and with each
// touch, and nothing is lost by it.
#pragma once

#include "engine/object/Object.h"

class QuickEnd : public Component {
  public:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

  private:
    void OnRound();
    void Hurry() { haste *= 1.5f; }
    void Stop();

    float seconds = 0;  // since the goals are met
    int rounds = 0;
    float haste = 1;
};
