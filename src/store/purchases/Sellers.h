// Everybody who sells for money.
#pragma once

#include "store/purchases/Purchase.h"

// Each once. With them what the player has asked for and nobody sells any more: it may still be paid for.
std::vector<std::string> AllProducts();
// What each of those who sell it has to remember.
void StoreWithPurchase(Offer& bought);
void ForgetSellers();
