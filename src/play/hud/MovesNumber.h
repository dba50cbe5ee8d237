// The number of moves left pops with each change. When few are left it throbs, white on a red disc.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class MovesNumber : public Component {
  public:
    Handle<Label> number;
    Handle<Sprite> redDisc;
    Handle<Label> caption;

    void Show(bool isPanicking);
    void OnUpdate() override;
    static void Describe(Class<MovesNumber>& c);

  private:
    void ShowAlarm();

    float age = 1;  // seconds since the last change
    float alarm = 0;
    bool throbs = false;
};
