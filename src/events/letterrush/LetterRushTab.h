// On the league's tab: how long the league still takes, or how many letters the player has of those that win a seat.
#pragma once

#include "ui/text/LabelWithScalingBackground.h"

class LetterRushTab : public Component {
  public:
    void OnEnable() override;
    static void Describe(Class<LetterRushTab>& c);

  private:
    Routine KeepUpToDate();

    Handle<LabelWithScalingBackground> pill;
};
