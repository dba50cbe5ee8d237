// How far the player is on the way to a chest: a bar with its two numbers and, at its end, the chest.
#pragma once

#include "engine/text/Label.h"
#include "ui/widgets/ProgressBar.h"

class ElementProgressSlider : public Component {
  public:
    static constexpr float pauseBefore = 0.4f;  // it moves
    static constexpr float timeToFill = 2;

    void Init(int currentProgress, int maxProgress, bool opened, bool hideChests);
    void Init(int lastProgress, int currentProgress, int maxProgress);  // moves there, and leaves the chest as it is
    void setOpened(bool opened);

    static void Describe(Class<ElementProgressSlider>& c);

  private:
    void Show(int number, int maxProgress);
    void SetValue(float value);
    Routine pushBar(float amount, float time);

    Handle<ProgressBar> mainSlider;
    Handle<Label> sliderText;
    Handle<Object> chestClosed;  // a bar may do without them
    Handle<Object> chestOpened;
    float maximum = 1;
    float value = 0;
};
