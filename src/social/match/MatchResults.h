// How both players stand when a match is over, a row for each goal and one for the score.
#pragma once

#include <string>

#include "engine/text/Label.h"
#include "play/hud/ObjectiveIcon.h"

// What one player has reached: a number, and a mark that says whether it was enough.
class MatchValue : public Component {
  public:
    void CountTo(int actual, int target, bool isHeard);  // from nothing, within a second
    void Show(const std::string& number);                // without a mark
    void Mark(bool hasPassed);
    static void Describe(Class<MatchValue>& c);

  private:
    Handle<Label> actualLabel;
    Handle<Object> passed;
    Handle<Object> failed;
    int counting = 0;
};

class MultiplayerObjectiveGameOverItem : public Component {
  public:
    void SetObjective(const LevelObjective& newObjective, int actual);
    void AnimateOpponentValue(int value);
    static void Describe(Class<MultiplayerObjectiveGameOverItem>& c);

  private:
    Handle<ObjectiveIcon> icon;
    Handle<Label> targetLabel;
    Handle<MatchValue> self;
    Handle<MatchValue> opponent;
    int target = 0;
};

// Shows the running level, or else the last one, as soon as it is switched on.
class MultiplayerScoreObjectiveGameOverItem : public Component {
  public:
    void OnEnable() override;
    static void Describe(Class<MultiplayerScoreObjectiveGameOverItem>& c);

  private:
    Routine ShowMarks(bool hasPassed);

    Handle<ObjectiveIcon> icon;
    Handle<Label> targetLabel;
    Handle<MatchValue> self;
    Handle<MatchValue> opponent;
};
