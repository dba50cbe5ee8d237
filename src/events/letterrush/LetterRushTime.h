// How long the league still takes, in the words of the screen that shows it.
#pragma once

#include <string>

#include "engine/text/Label.h"
#include "ui/text/LabelWithScalingBackground.h"

class LetterRushTime : public Component {
  public:
    std::string texts = "letterRush.leaderboard";  // their keys begin so

    void OnEnable() override;
    static void Describe(Class<LetterRushTime>& c);

  private:
    Routine CountDown();

    Handle<Label> label;
};

// On the league's tab: the same, or how many letters the player has of those that win a seat.
class LetterRushTab : public Component {
  public:
    void OnEnable() override;
    static void Describe(Class<LetterRushTab>& c);

  private:
    Routine KeepUpToDate();

    Handle<LabelWithScalingBackground> pill;
};
