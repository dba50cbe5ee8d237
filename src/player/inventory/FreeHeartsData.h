// Hours in which playing costs no hearts: until a moment that the settings name for everybody, or won by this player.
// What is won adds to what still runs.
#pragma once

#include <string>

namespace FreeHeartsData {

bool IsRunning();
long long SecondsLeft();  // 0 while none run
std::string Id();         // tells one period from another; empty while none run

void Activate(int hours);

}  // namespace FreeHeartsData
