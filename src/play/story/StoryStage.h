// What a story's clip moves beside its pictures: creatures act, sounds are heard, and a word of the player's language
// stands on letter tiles.
#pragma once

#include <string>
#include <vector>

#include "creatures/Character.h"
#include "engine/text/Label.h"

class StoryStage : public Component {
  public:
    std::vector<Handle<Character>> cast;
    std::vector<int> cards;            // which creature each of them is
    std::vector<Handle<Label>> tiles;  // from the left
    std::string word;                  // its key: as many letters as tiles

    void ActMsg(const std::string& clip);
    void PlaySoundMsg(const std::string& event);

    void OnStart() override;
    static void Describe(Class<StoryStage>& c);

  private:
    void SpellWord();
};
