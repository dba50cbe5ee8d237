// How the player stands at this moment, in four states of the publisher's library: "player", "lte" (live events that
// run for a while), "level_play" and "inventory". They travel with every event.
#pragma once

namespace PlayerStates {

void Refresh();      // does nothing before there is an inventory
void RefreshUser();  // name, address and language, as far as they are known

}  // namespace PlayerStates
