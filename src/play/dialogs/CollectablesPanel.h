// What a level brought to the events that counted it.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "play/launch/PlayedLevel.h"

class CollectablesPanel : public Component {
  public:
    Handle<Object> crewLetters;
    Handle<Sprite> crewTile;  // in the colours of the event
    Handle<Label> crewAmount;
    Handle<Object> letterRush;
    Handle<Label> letterRushAmount;

    bool Show(const PlayedLevel& play);  // false: no event counted it
    static void Describe(Class<CollectablesPanel>& c);
};
