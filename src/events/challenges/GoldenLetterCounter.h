// In a level: stands over the counters of other events from the first golden letter on.
#pragma once

#include "engine/text/Label.h"

class GoldenLetterCounter : public Component {
  public:
    static void Count();

    void OnStart() override;
    static void Describe(Class<GoldenLetterCounter>& c);

  private:
    Routine CountLetters();
    void Leave();
    void ShowCount(int used);

    Handle<Label> letter;
    Handle<Label> count;
};
