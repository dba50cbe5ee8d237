// What the wheel holds and what a turn costs: the remote group "Lucky Spin", which has each value twice, for players
// who have bought something and for the others.
#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/utils/WeightedBag.h"
#include "ports/RewardChest.h"

struct SpinPrizeData {
    ChestPrizeData prize;
    int weight = 0;  // how often it comes in a round

    static std::vector<SpinPrizeData> Parse(std::string_view text);  // "joker,1,50,coins,5,10": item, count, weight
};

class LuckySpinData {
  public:
    static constexpr std::size_t slots = 12;  // as the wheel is painted

    LuckySpinData();  // reads the settings; a list that doesn't fit the wheel leaves it switched off

    bool IsSpinEnabled() const { return isEnabled; }
    bool IsHCSpinEnabled() const { return isPaidSpinEnabled; }  // for coins; never at a price below zero
    const std::vector<SpinPrizeData>& GetRewardListData() const { return prizes; }
    int GetRandomPrize() { return bag.Next(); }  // its slot

    int adLimit = 0;  // turns for a video, at first
    int costHCSpin = 0;
    int scaleHCSpin = 0;  // dearer with each turn
    int maxHCSpin = 0;
    std::chrono::seconds pause{};  // until there is another one

  private:
    bool isEnabled = false;
    bool isPaidSpinEnabled = false;
    std::vector<SpinPrizeData> prizes;
    WeightedBag<int> bag;
};
