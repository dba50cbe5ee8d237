// Records of reward chests.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "ports/VorlandexInventoryItem.h"

// Stored by number: never renumber.
enum class ChestType {
    bronze,
    silver,
    gold,
    forCollectingAllStars,
    forWinningMultiplayerLevel,
    weeklyChallenge,
    bronzeDailyReward,
    fromDeepLink,
    sunChest,
    dailyChallengeReward,
    letterRushEngagementChest
};

template <>
inline constexpr EnumMember<ChestType> enumMembers<ChestType>[] = {
    {ChestType::bronze, "bronze"},
    {ChestType::silver, "silver"},
    {ChestType::gold, "gold"},
    {ChestType::forCollectingAllStars, "forCollectingAllStars"},
    {ChestType::forWinningMultiplayerLevel, "forWinningMultiplayerLevel"},
    {ChestType::weeklyChallenge, "weeklyChallenge"},
    {ChestType::bronzeDailyReward, "bronzeDailyReward"},
    {ChestType::fromDeepLink, "fromDeepLink"},
    {ChestType::sunChest, "sunChest"},
    {ChestType::dailyChallengeReward, "dailyChallengeReward"},
    {ChestType::letterRushEngagementChest, "letterRushEngagementChest"}};

// Who won a chest together with others isn't alone: a friend looks over the lid. Stored by number, too.
enum class ChestFriend { None, League, Crew };

template <>
inline constexpr EnumMember<ChestFriend> enumMembers<ChestFriend>[] = {
    {ChestFriend::None, "None"}, {ChestFriend::League, "League"}, {ChestFriend::Crew, "Crew"}};

struct ChestPrizeData {
    VorlandexInventoryItem item = VorlandexInventoryItem::coins;
    int count = 0;  // hours for unlimitedLives
    friend bool operator==(const ChestPrizeData&, const ChestPrizeData&) = default;
};

struct ChestLoot {
    ChestPrizeData prize;
    int weight = 0;  // against the sum over the chest's loot
    friend bool operator==(const ChestLoot&, const ChestLoot&) = default;
};

struct ChestMultiplePrizeData {
    std::vector<ChestPrizeData> prizes;
};

// A chest and the words that come with it, ready to show. Without words it has those of its kind.
struct RewardInfo {
    std::string title = {};
    std::string subtitle = {};
    std::string text = {};
    ChestMultiplePrizeData chest = {};
    ChestType chestMaterial = ChestType::bronze;
    std::optional<ChestType> coat = {};  // where it looks like another kind
    ChestFriend company = ChestFriend::None;
    std::function<void()> onComplete = {};  // not stored
};
