// What the opponent of a match has left to do, beside the player's own number. Nobody sees it without a match.
#pragma once

#include <string>

#include "engine/base/Text.h"
#include "engine/text/Label.h"

class Notification;

// UpdateObjectiveMultiplayerHUD
struct OpponentProgress {
    int objective = 0;
    int actual = 0;

    std::string ToText() const { return Text(objective, ": ", actual); }
};

class OpponentCount : public Component {
  public:
    void OnCreate() override;
    static void Describe(Class<OpponentCount>& c);

  private:
    void Leave();
    void OnObjective(const Notification& note);
    void OnScore(const Notification& note);
    void Show(int newRemaining);
    void ShowNumber(int number);

    Handle<Object> sign;
    Handle<Label> number;
    Handle<Object> passed;
    int objective = -1;  // its place in the level; the count of the score has none
    int remaining = 0;
    int countId = 0;
};
