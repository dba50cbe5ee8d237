// A video in exchange for something. What it brings is in the player's hands before anybody is told.
#pragma once

#include <functional>
#include <string>

#include "player/inventory/Offer.h"

// Online, and one is ready. Offers hide while it isn't.
bool CanWatchVideo();

// `placement` is its name in settings and reports: "Life", "ExtraMoves". The game stands still meanwhile. Where there
// is no video the player is told why. Calls back once, whatever happens to the video. Reports tell what it brings;
// `change` says so where that is no item. What `alsoStore` writes is stored in the same moment as the prize.
void WatchVideo(std::string placement, Offer offer, std::function<void(bool hasPaid)> then = {},
                EconomyChange change = {}, std::function<void()> alsoStore = {});
