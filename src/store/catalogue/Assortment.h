// What stands on the shelves for this player at this moment.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "store/catalogue/BundleData.h"

namespace Assortment {

// The settings have been read, and the shop of the phone has told its prices.
bool IsKnown();

// In the order that the settings give them.
std::vector<BundleData> CoinPacks();
std::vector<BundleData> Bundles();

// The pack with the most coins for its price; empty where no price stands out.
std::string_view BestValue(const std::vector<BundleData>& packs);

int Coins(const BundleData& bundle);
// As the shop of the phone calls it, without the game's own name in parentheses; ready to show.
std::string Title(std::string_view product);
// In the words of that shop, ready to show; empty while it doesn't know the product.
std::string Price(std::string_view product);

}  // namespace Assortment
