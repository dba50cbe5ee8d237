// Hearts without end, no videos between levels, a second gift each day and a pack of coins for less: for as long as the
// shop of the phone says so.
#pragma once

#include <string>

struct Seller;

namespace Subscription {

inline constexpr const char* reason = "subscription";  // of its offer
std::string Sku();
bool IsOffered();  // to players who have known the game for some days; only where the shop has a price for it
bool IsActive();   // as the shop said last, be it in an earlier run
void Refresh();    // asks the shop, once it is open

void Manage();  // on the shop's own page
Seller AsSeller();

}  // namespace Subscription
