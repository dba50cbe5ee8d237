// Records that travel with messages between floors.
#pragma once

#include <functional>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Text.h"

// CreateGameTextNotification, CreateLastMoveTotalScoreNotification
struct GameTextNotificationInfo {
    std::string text;
    Vec2 position;          // in the world
    bool isOfWord = false;  // of its letters, or of the move that wrote it

    std::string ToText() const { return text; }
};

// ShowHelpForPowerUp
struct InGamePowerUpInstructionInfo {
    std::string helpKey;
    std::function<void()> confirmAction = {};
    bool leavesWordInSight = false;

    std::string ToText() const { return helpKey; }
};

// NeedsMoreVirtualCurrency
struct NeedsMoreVirtualCurrencyInfo {
    std::string originPoint;
    int cost = 0;
    std::string triedToBuyItem;

    std::string ToText() const { return Text(originPoint, ": ", triedToBuyItem, " for ", cost); }
};

// UserProcessedOfferToContinuePlayingDialog, AddExtraMovesOrTime
struct OfferData {
    bool winStreak = false;
    int cost = 0;  // in coins; -1: declined, the level is lost
    int moves = 0;

    std::string ToText() const { return cost < 0 ? "declined" : Text(moves, " moves for ", cost, " coins"); }
};
