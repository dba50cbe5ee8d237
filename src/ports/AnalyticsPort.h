// What lower floors report about the player's way through the game. Offline nothing is recorded.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "ports/Port.h"

// A text, number, flag or list of texts under each name, in order.
using AnalyticsValue = std::variant<bool, int, double, std::string, std::vector<std::string>>;
using AnalyticsProperties = std::vector<std::pair<std::string, AnalyticsValue>>;

// What the player gained or spent with an event: {{"item", "joker", -1}}.
struct ItemChange {
    std::string type;
    std::string name;
    int value = 0;
};
using EconomyChange = std::vector<ItemChange>;

struct Milestone {
    std::string type;
    std::string name = {};
    unsigned version = 1;
    std::optional<unsigned> level = {};
    std::optional<unsigned> grade = {};
    EconomyChange change = {};
};

struct AnalyticsPort {
    virtual ~AnalyticsPort() = default;
    virtual void SendEvent(std::string_view /*name*/, const AnalyticsProperties& /*properties*/ = {},
                           const EconomyChange& /*change*/ = {}) {}
    virtual void TrackEconomyChange(std::string_view /*action*/, int /*coinsChange*/,
                                    const EconomyChange& /*itemsGained*/ = {}) {}
    virtual void TrackItemExchange(const EconomyChange& /*change*/) {}
    virtual void TrackMilestone(const Milestone& /*milestone*/) {}
    virtual void TrackFtueCompleted(unsigned /*version*/) {}
    // The advertiser is told of a level that counts for it.
    virtual void SendAttributionEvent(std::string_view /*name*/, const AnalyticsProperties& /*properties*/) {}
    virtual void SendLevelAttribution(int /*levelNumber*/) {}
    virtual void SetServerUserId(const std::string& /*id*/) {}  // of the player at the game server
    virtual void TrackConnect(int /*coinsForLogin*/) {}         // somebody has logged in for the first time
    // Before an event that needs the newest state of player and inventory.
    virtual void GetCurrentState() {}
};

using Analytics = Port<AnalyticsPort>;
