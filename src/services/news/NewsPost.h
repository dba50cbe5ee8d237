// A short post by the makers: what is new, a gift, a chest or an offer, with a picture, a text and a button.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/time/Windows.h"
#include "engine/base/Json.h"
#include "ports/RewardChest.h"

enum class PlayerTarget { all, payer, nonpayer };

template <>
inline constexpr EnumMember<PlayerTarget> enumMembers<PlayerTarget>[] = {
    {PlayerTarget::all, "all"}, {PlayerTarget::payer, "payer"}, {PlayerTarget::nonpayer, "nonpayer"}};

struct NewsPost {
    std::string id;
    std::string receivers;  // their numbers on the game server, "5,17"; empty: everybody
    std::string title;
    std::string text;
    std::string buttonText;
    std::string icon;  // its address
    Moment launchDate;
    Moment expiryDate;
    bool isNew = true;
    int minLevel = 0;
    PlayerTarget target = PlayerTarget::all;
    std::string buttonAction;  // "close", "buy", "give", "chest", "buybundle", or where a link leads: "store"
    std::string sku;           // of "buy" and "buybundle"
    std::vector<ChestLoot> items;

    // In the player's language. None where what it needs is missing or makes no sense.
    static std::optional<NewsPost> Read(const Json& json);

    bool IsFor(const std::string& serverUserId) const;
    bool BringsGift() const { return buttonAction == "give" || buttonAction == "chest"; }
    bool IsOffer() const { return buttonAction == "buy" || buttonAction == "buybundle"; }
    std::string Link() const;  // what its button does; empty where it only closes
};
