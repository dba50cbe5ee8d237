// Sells what the player has saved up. A broken bank is empty at once, and its coins are owed from then on: the burst
// pays them, or whoever comes first.
#pragma once

#include <functional>

#include "play/launch/Feature.h"
#include "player/piggybank/PiggyBankData.h"
#include "store/purchases/Purchase.h"

namespace PiggyBankManager {

Feature AsFeature();  // its button on the map, and when it speaks up by itself
Seller AsSeller();

bool isPiggyBankHaveToBeShowedInTheStore();

// For money: at the price of its state, or at the regular one in the shop. `then` makes room, and it bursts.
Offer BreakOffer(PiggyBankState state);
bool IsOnItsWay();  // paid for, and not confirmed yet
void BreakPiggyBank(Component& asks, Offer offer, PurchaseLocation origin, std::function<void(bool)> then);
// For a video: a few coins fall out, the others are lost.
void ShakePiggyBank(std::function<void(bool)> then);

void OpenInterstitial();  // explains it, when its turn comes
void OpenFeaturePopup(bool isQueued);
bool OpenBreakAnimation();  // of what is owed; false: nothing is

}  // namespace PiggyBankManager
