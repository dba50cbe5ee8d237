// Hangs from the head of a level and tells what it asks, while its door opens.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class ObjectiveIcon;
class PuzzleGrid;
class TilePuzzleController;

class ObjectivesReminder : public Component {
  public:
    Handle<Sprite> paper;
    Handle<Label> task;
    std::vector<Handle<ObjectiveIcon>> icons;  // the first shows the score
    std::vector<Handle<Label>> amounts;

    void Show(const TilePuzzleController& level);
    void Leave();  // its goals go to their places in the head, and it is gone
    static void Describe(Class<ObjectivesReminder>& c);

  private:
    void KeepClearOf(const PuzzleGrid& board);
    void FlyTo(const Object& place, ObjectiveIcon& icon, float delay);
};
