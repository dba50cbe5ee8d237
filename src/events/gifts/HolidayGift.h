// Coins for everybody on one day of the settings.
#pragma once

#include "play/launch/Feature.h"

namespace HolidayGift {

Feature AsFeature();

bool IsForToday();  // by the player's calendar, and not taken yet
int Amount();
void Collect();

}  // namespace HolidayGift
