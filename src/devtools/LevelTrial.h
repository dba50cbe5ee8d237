// Begins a built-in level as soon as its scene does, for trying out a level without the map. Or plays along with
// whoever opens levels by hand.
#pragma once

#include "engine/object/Object.h"

class TilePuzzleController;

class LevelTrial : public Component {
  public:
    int levelNumber = 1;       // 0: begins none
    bool playsItself = false;  // forms words, and swaps where none can be formed

    void OnStart() override;
    static void Describe(Class<LevelTrial>& c);

  private:
    Routine Begin();
    Routine Play();
    static bool ChooseWord(TilePuzzleController& level);
};
