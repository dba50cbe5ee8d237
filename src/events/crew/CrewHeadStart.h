// Letters for a first try sail into the crew's counter as the level begins. Nothing stops for them; the first time a
// line over the board says why they come.
#pragma once

#include <vector>

#include "engine/text/Label.h"

class CrewHeadStart : public Component {
  public:
    static void Begin(int letters, const std::string& explanation = {});

    void OnStart() override;
    void OnUpdate() override;
    static void Describe(Class<CrewHeadStart>& c);

  private:
    void Leave();
    Routine Sail(Handle<Object> letter, Vec2 harbour, double delay);
    Routine SailIn();

    std::vector<Handle<Object>> letters;
    Handle<Label> gain;
    Handle<Label> line;
    float secondsRead = 0;
};
