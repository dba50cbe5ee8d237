// In a level: slides in for some seconds when golden letters have been counted.
#pragma once

#include "engine/text/Label.h"

class GoldenLetterCounter : public Component {
  public:
    static void Show();

    void OnStart() override;
    static void Describe(Class<GoldenLetterCounter>& c);

  private:
    Routine StayAWhile();
    void ShowCount(int used);

    Handle<Label> letter;
    Handle<Label> count;
};
