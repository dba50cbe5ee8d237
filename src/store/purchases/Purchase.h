// What is bought for money. Product, contents and origin are written down before the shop is asked, so the player gets
// what was paid for whenever the confirmation comes: at once, after the dialog has gone, or after a restart.
//
//     Offer pack{.reason = "coin pack", .contents = {{Item::coins, 60}}, .product = "coins_3"};
//     priceLabel.SetText(FindProduct("coins_3")->price);
//     Purchase(*this, pack, PurchaseLocation::STORE);
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "player/inventory/Offer.h"
#include "store/catalogue/IAPProduct.h"

class Component;

// Where a purchase began. It steers messages, never whether the player gets the goods.
enum class PurchaseLocation { UNKNOWN, BUNDLE, PIGGY_BANK, STORE, ENDGAME_BUNDLE, PIGGY_BANK_STORE };

// Covers the screens while the shop is busy. `then` is called once, with everything stored already, unless `asks` has
// gone; whoever passes it thanks the player in its own way. Without it, or when nobody waits any more, a message tells
// what has come. Why something failed is always told. A second tap buys nothing.
void Purchase(Component& asks, const Offer& offer, PurchaseLocation origin,
              std::function<void(bool hasPaid)> then = {});

// The same thanks, for those who pass `then`. Without contents nothing is said.
void ThankForPurchase(const std::vector<ChestPrizeData>& contents, std::function<void()> onClosed = {});

// The shop hasn't said yet whether it is paid for.
void TellOfLatePurchase();

// What lasts, and was bought on another device. The player hears whether there is any.
void RestorePurchases();

// A product as it is sold today, for links that name nothing else. None where nobody sells it.
std::optional<Offer> FindOffer(std::string_view product);

// Whoever sells something that the catalogue of the shop doesn't hold, and what must be remembered with a purchase,
// whoever asked for it: the emptied bank, the claimed starter pack. Said once, as the game starts.
struct Seller {
    std::function<std::vector<std::string>()> products;  // asked once the settings have been read
    // For a purchase that nobody wrote down: bought by link, or known to the shop alone after a new installation.
    // Absent where `alsoStore` gives what was bought.
    std::function<std::vector<ChestPrizeData>(std::string_view product)> contents = {};
    // In the same transaction as the contents, of which it takes out what it hands over itself.
    std::function<void(Offer& bought)> alsoStore = {};
    // Of its offers. By this it knows them also where the makers sell another product since.
    std::string_view reason = {};
};
void AddSeller(Seller seller);
