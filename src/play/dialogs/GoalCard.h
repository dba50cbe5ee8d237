// One goal of a level as a card: its picture, how much, and in a few words what to do.
#pragma once

#include "play/hud/ObjectiveIcon.h"

class GoalCard : public Component {
  public:
    static constexpr float promiseHeight = 342, flatHeight = 206, reportHeight = 172;

    Handle<Sprite> paper;
    Handle<ObjectiveIcon> icon;
    Handle<Label> amount;
    Handle<Label> words;
    Handle<Object> passed;
    Handle<Object> plaster;  // on what was missing in the end

    void SetScore(int score);
    void SetObjective(const LevelObjective& objective);
    // Before the level; a flat card has its words beside the picture.
    void ShowPromise(float width, bool isFlat);
    // During the level and after it: what is left, or a tick.
    void ShowReport(float width, int remaining, bool isOver);

    static void Describe(Class<GoalCard>& c);

  private:
    void Place(float width, float height);

    std::string target;
    std::string sentence;
};
