// What a story's clip moves beside its pictures: creatures act and sounds are heard.
#pragma once

#include <string>
#include <vector>

#include "creatures/Character.h"

class StoryStage : public Component {
  public:
    std::vector<Handle<Character>> cast;
    std::vector<int> cards;  // which creature each of them is

    void ActMsg(const std::string& clip);
    void PlaySoundMsg(const std::string& event);

    void OnStart() override;
    static void Describe(Class<StoryStage>& c);
};
