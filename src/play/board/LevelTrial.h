// Begins a built-in level as soon as its scene does, for trying out a level without the map.
#pragma once

#include "engine/object/Object.h"

class LevelTrial : public Component {
  public:
    int levelNumber = 1;
    bool playsItself = false;  // makes the hinted swap whenever it can

    void OnStart() override;
    static void Describe(Class<LevelTrial>& c);

  private:
    Routine Begin();
    Routine Play();
};
