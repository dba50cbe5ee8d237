// For whoever wants something that costs coins. With too few of them the way leads round through the shop.
//
//     shop.Want({.offer = stack, .origin = "BuyingPowerup", .name = "joker", .buy = [this] { Buy(); }});
#pragma once

#include <functional>
#include <string>

#include "engine/object/Handle.h"
#include "player/inventory/Offer.h"
#include "ports/MessagePayloads.h"

class CoinShop : public Tracked {
  public:
    struct Wish {
        Offer offer;
        std::string origin;                // for reports, as the name
        std::string name;                  // of what is wanted
        std::function<void()> buy;         // there are enough coins
        std::string question = {};         // as the player is asked again; else what the offer holds
        std::function<bool()> isDue = {};  // can it still be had?
        std::function<void()> stay = {};   // back from the shop, and nothing is bought
    };

    CoinShop();

    // Buys at once, or leads to the shop: who comes back with enough coins is asked whether to buy it now.
    // True: the player is on his way there.
    bool Want(Wish newWish);

    // One exchange, and its report.
    static void Sell(const Offer& offer);

    // Where no coins can be bought, the player is told why and this answers false.
    static bool Visit(const NeedsMoreVirtualCurrencyInfo& wish);

  private:
    void OnClosed();

    Wish wish;
    bool isVisited = false;
    int coinsBefore = 0;
};
