// Records that travel with messages between floors.
#pragma once

#include <functional>
#include <string>

#include "engine/base/Geometry.h"

// CreateGameTextNotification, CreateLastMoveTotalScoreNotification
struct GameTextNotificationInfo {
    std::string text;
    Vec2 position;  // in the world
};

// ShowHelpForPowerUp
struct InGamePowerUpInstructionInfo {
    std::string helpKey;
    std::function<void()> confirmAction = {};
};

// NeedsMoreVirtualCurrency
struct NeedsMoreVirtualCurrencyInfo {
    std::string originPoint;
    int cost = 0;
    std::string triedToBuyItem;
};

// UserProcessedOfferToContinuePlayingDialog, AddExtraMovesOrTime
struct OfferData {
    bool winStreak = false;
    int cost = 0;  // in coins; -1: declined, the level is lost
    int moves = 0;
};
