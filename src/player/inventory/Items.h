// What is said and shown of inventory items, and how lists of them are read from settings.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ports/RewardChest.h"

namespace Items {

std::string_view GetSpriteName(VorlandexInventoryItem item);
bool IsPowerUp(VorlandexInventoryItem item);
std::string NameKey(VorlandexInventoryItem item);
std::string DescriptionKey(VorlandexInventoryItem item);
std::string GetLocalizedName(VorlandexInventoryItem item);  // ready to show
std::string GetLocalizedDescription(VorlandexInventoryItem item);
std::string GetSuffix(VorlandexInventoryItem item, int count);                   // "X3", or hours
std::string AmountOf(const ChestPrizeData& prize, std::string_view sign = "×");  // the same as players see it
std::string Counted(const std::vector<ChestPrizeData>& items);  // "5 hearts, 3 × Joker", within a sentence

// The member of exactly that name; otherwise false, and `item` becomes coins.
bool ParseItem(std::string_view text, VorlandexInventoryItem& item);

// Whatever a setting, a letter or a server names as a gift of coins or items passes here first. 0 is none: for less
// than nothing, and for so much that it must be a slip of the pen.
int GiftOf(int count);

// Comma lists; what can't be read is left out.
std::vector<VorlandexInventoryItem> ParseItems(std::string_view text);
std::vector<ChestPrizeData> ParsePrizes(std::string_view text);  // "joker,2,coins,5"
std::vector<int> ParseIntegers(std::string_view text);
std::vector<float> ParseFloats(std::string_view text);

}  // namespace Items
