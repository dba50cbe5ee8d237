// What a card of the shop shows and sells.
#pragma once

#include <string>
#include <vector>

#include "player/inventory/Offer.h"

enum class WareBadge { None, MostPopular, MostValuable };

struct Ware {
    Offer offer;
    std::string name = {};     // ready to show; a pack of coins needs none
    std::string picture = {};  // of a bundle
    int discount = 0;          // in percent
    WareBadge badge = WareBadge::None;
    std::string endsIn = {};  // ready to show; empty: it stays

    int Count(VorlandexInventoryItem item) const;
};

namespace Wares {

// The settings have been read, and the shop of the phone has told its prices.
bool AreKnown();
// What is on sale for this player now, as the settings list it.
std::vector<Ware> CoinPacks();
std::vector<Ware> Bundles();
// The pack with the most coins for its price; none where no price stands out.
const Ware* BestValue(const std::vector<Ware>& packs);

}  // namespace Wares
