// The way round through the shop when the player wants something that costs more coins than there are.
//
//     shop.Visit({.originPoint = "BuyingPowerup", .cost = price, .triedToBuyItem = "joker"});
//     ...
//     // When ClosedVirtualCurrencyPacksDialog is heard:
//     if (!shop.OfferAgain(Items::Counted(contents), price, [this] { Buy(); }, [this] { Cancel(); })) StayOpen();
#pragma once

#include <functional>
#include <string>

#include "ports/MessagePayloads.h"

class CoinShop {
  public:
    // Where no coins can be bought, the player is told why and this answers false.
    bool Visit(const NeedsMoreVirtualCurrencyInfo& wish);
    bool IsVisited() const { return isVisited; }

    // Back from it: with enough coins the player is asked whether to buy `item` now. False: there are still too few.
    bool OfferAgain(const std::string& item, int price, std::function<void()> onOk,
                    std::function<void()> onCancel = {});

  private:
    bool isVisited = false;
    int coinsBefore = 0;
};
