// Tells what a level asks, while its door opens.
#pragma once

#include <vector>

#include "engine/text/Label.h"

class ObjectiveIcon;
struct LevelTemplate;

class ObjectivesReminder : public Component {
  public:
    Handle<Label> title;
    Handle<Label> task;
    std::vector<Handle<ObjectiveIcon>> icons;  // the first shows the score
    std::vector<Handle<Label>> amounts;

    void Leave();  // and is gone
    void Show(const LevelTemplate& level, int levelNumber);
    static void Describe(Class<ObjectivesReminder>& c);
};
