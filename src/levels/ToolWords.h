// What the drawings of levels and the lessons call the power-ups (assets/levels/).
#pragma once

#include <string_view>

#include "ports/VorlandexInventoryItem.h"

struct ToolWord {
    std::string_view word;
    VorlandexInventoryItem item;
    bool isAimed = false;         // at a tile: it is in the hand before it does anything
    bool isInEveryLevel = false;  // a drawing needn't ask for it
};

inline constexpr ToolWord toolWords[] = {{"joker", VorlandexInventoryItem::joker, true, true},
                                         {"hammer", VorlandexInventoryItem::removeSingleTilePowerUp, true, true},
                                         {"finder", VorlandexInventoryItem::findLongestWord, false, true},
                                         {"stripes", VorlandexInventoryItem::placeStripedTilePowerUp, true},
                                         {"bomb", VorlandexInventoryItem::placeBombTilePowerUp, true},
                                         {"gem", VorlandexInventoryItem::placeGemPowerUp, true},
                                         {"trade", VorlandexInventoryItem::switchTilesPowerUp, true},
                                         {"broom", VorlandexInventoryItem::remove3RowsOrColumnsPowerUp, true},
                                         {"pocket", VorlandexInventoryItem::letterSlotPowerUp, true},
                                         {"points", VorlandexInventoryItem::increaseMultipliersPowerUp},
                                         {"frost", VorlandexInventoryItem::freezeTimedLettersPowerUp},
                                         {"crowbar", VorlandexInventoryItem::removeAllBlockersPowerUp}};
