// A word of the player's language, letter by letter on what stands side by side in a picture.
#pragma once

#include <string>
#include <vector>

#include "engine/text/Label.h"

class SpelledWord : public Component {
  public:
    std::vector<Handle<Label>> letters;  // from the left
    std::string key;                     // of a word with as many letters

    void OnLocalize();

    void OnStart() override { OnLocalize(); }
    static void Describe(Class<SpelledWord>& c);
};
