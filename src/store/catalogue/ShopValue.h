// What an offer is worth against the coin packs of the shop, so that no badge promises too much.
#pragma once

#include <string>

#include "player/inventory/Offer.h"

int WorthInCoins(const std::vector<ChestPrizeData>& contents);  // at the prices of the game

// How much more there is than the same money buys in coins: "+100%", rounded down to tens. Empty where it isn't more,
// or nobody knows.
std::string MoreThanInShop(const Offer& offer);
// How much less it costs than the same things at the shop's usual prices, in percent. 0 where it isn't less, or nobody
// knows.
int SavingPercent(const Offer& offer);
