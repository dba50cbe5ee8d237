// Something to have for a price. It is made when it is shown: what the player saw is what is taken and given.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ports/AnalyticsPort.h"
#include "ports/RewardChest.h"

struct Offer {
    std::string reason;  // "extra moves": for the log
    std::vector<ChestPrizeData> contents = {};
    int coins = 0;
    std::string product = {};  // sold for money, under this id
    friend bool operator==(const Offer&, const Offer&) = default;
};

// Why it can't be had now, as the key of a text; empty: go ahead. The look of the button, the tap and the test ask
// this.
std::string_view WhyNot(const Offer& offer);

// For coins: one exchange, with which `alsoStore` is stored. False: nothing has changed.
bool Buy(const Offer& offer, const std::function<void()>& alsoStore = {});

// As reports list it: what it brings, then the coins that it costs.
EconomyChange ToEconomyChange(const Offer& offer);
EconomyChange ToEconomyChange(const std::vector<ChestPrizeData>& prizes);
