// Where a player finds what he is given: the bag and the lives on the map, the button of a power-up in a level. What he
// takes flies there.
#pragma once

#include "engine/draw/Sprite.h"
#include "ports/VorlandexInventoryItem.h"

class ThingHome : public Component {
  public:
    // Thrown up from where the picture shows it. Coins fly to the purse by themselves, and without a home in sight
    // nothing flies: then it says false.
    static bool Send(const Sprite& picture, VorlandexInventoryItem thing);

    static void Describe(Class<ThingHome>& c);

  private:
    bool Welcomes(VorlandexInventoryItem thing) const;
    static ThingHome* Of(VorlandexInventoryItem thing);
    static Routine Fly(Handle<Object> thing, Handle<ThingHome> home);
    Routine Swell();

    bool isForLives = false;
};
