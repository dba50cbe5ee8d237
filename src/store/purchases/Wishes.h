// Purchases that the player has begun, as they were shown: product, contents and origin. A wish stays until the shop
// has said yes or no, be it in another run.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "player/inventory/Offer.h"
#include "store/purchases/Purchase.h"

struct Wish {
    Offer offer;
    PurchaseLocation origin = PurchaseLocation::UNKNOWN;
};

namespace Wishes {

void WriteDown(const Wish& wish);
// The newest one for this product, which is struck out: where the shop was silent, there may be several.
std::optional<Wish> Take(const std::string& product);

// The shop's page has closed without an answer. Until that comes, what is sold once says that it is on its way; when it
// has come, `PurchaseSuccessful` tells.
void MarkLate(const std::string& product);
bool IsOnItsWay(const std::string& product);
bool IsAnyOnItsWay();
std::vector<std::string> Products();  // of all wishes

}  // namespace Wishes
