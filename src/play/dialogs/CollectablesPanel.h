// What a level brought to the events that counted it.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "play/launch/PlayedLevel.h"

class CollectablesPanel : public Component {
  public:
    std::vector<Handle<Object>> places;  // one for each event
    std::vector<Handle<Sprite>> pictures;
    std::vector<Handle<Label>> amounts;

    bool Show(const PlayedLevel& play);  // false: no event counted it
    static void Describe(Class<CollectablesPanel>& c);
};
