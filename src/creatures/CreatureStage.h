// What creatures need to know of the game around them. The floors above tell it.
#pragma once

#include <functional>
#include <string_view>

namespace CreatureStage {

inline std::function<int()> currentTribe = [] { return 1; };          // of the current map
inline std::function<int()> cardOfLevel = [] { return 0; };           // the creature of the selected level
inline std::function<bool()> isOpponentsTurn = [] { return false; };  // in an endless game

}  // namespace CreatureStage
