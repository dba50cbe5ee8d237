// All goals of a level, side by side: up to three in a row, four two by two. They lie in reading order.
#pragma once

#include <span>
#include <vector>

#include "play/dialogs/GoalCard.h"

struct LevelTemplate;
class TilePuzzleController;

class GoalCards : public Component {
  public:
    std::vector<Handle<GoalCard>> cards;  // the first is the score's
    float width = 844;                    // of a full row

    void ShowPromise(const LevelTemplate& level);
    // What is left of each goal, the score's first.
    void ShowReport(const LevelTemplate& level, std::span<const int> remaining, bool isOver);
    void ShowProgress(const TilePuzzleController& level);

    float Height() const { return height; }
    // One after the other, as the reader goes.
    void PopUp(float delay);
    static void Describe(Class<GoalCards>& c);

  private:
    void SetGoals(const LevelTemplate& level);
    void Arrange(float rowHeight);
    float CardWidth() const;
    std::size_t Columns() const { return count == 4 ? 2 : count; }

    std::size_t count = 0;
    float height = 0;
};
