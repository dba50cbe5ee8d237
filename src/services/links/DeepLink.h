// What stands in a link: "islesofletters://give?item1=5_joker&once=spring".
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/time/Windows.h"
#include "ports/RewardChest.h"

struct DeepLink {
    explicit DeepLink(std::string_view url);

    std::string text;
    std::map<std::string, std::string> parameters;

    bool Has(std::string_view word) const { return text.find(word) != text.npos; }
    std::string Value(const std::string& name) const;  // empty where there is none
    std::optional<int> Number(const std::string& name) const;

    // By its parameter "expiry=2026.12.24": from that midnight on, and on dates that don't exist.
    bool HasExpired(Moment now) const;

    // "item1=5_joker&item2=24_unlimitedLives". What is no item is left out; an item without a name spoils the link.
    std::optional<std::vector<ChestPrizeData>> Items() const;
    // "item1=5_coins_30&item2=2_joker_70": the last number is how likely each is.
    std::optional<std::vector<ChestLoot>> Loot() const;
    // Where "target_url=..." leads, with parameters of its own.
    DeepLink Target() const;
};
