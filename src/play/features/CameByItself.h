// What has come up by itself lately though nobody was owed it, also in earlier runs. WindowsManager keeps its pace by
// it.
#pragma once

#include <string_view>

#include "play/features/FeatureScreens.h"

namespace CameByItself {

void Remember(Urgency urgency, std::string_view name);

int WinsSince();  // the last one
int TimesToday(std::string_view name);
int LastTime(std::string_view name);  // the higher, the later; 0 for what didn't come lately

// News, events, what we would like to have, and how the player does take turns: who plays twice a day would hear of
// nothing but letters.
bool HadItsTurn(Urgency urgency);

}  // namespace CameByItself
