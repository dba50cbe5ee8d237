// Every new star brings a sun, and enough of them open the sun chest on the map. It begins anew as the chest is opened.
//
// The first of the live events, and the shortest: others are built like it.
#pragma once

#include "play/launch/Feature.h"

namespace SunChestManager {

Feature AsFeature();

int TotalSunChest();
int MaxRechargeableSunChests();
bool IsFull();

void IncrementSunChestBy(int suns);  // what doesn't fit is lost
void Open();                         // a full one; otherwise tells how to fill it
int getClaims();                     // how often it was opened

}  // namespace SunChestManager
