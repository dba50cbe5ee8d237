// Everybody who sells for money.
#pragma once

#include "store/purchases/Purchase.h"

std::vector<std::string> AllProducts();  // each once
// What each of those who sell it has to remember.
void StoreWithPurchase(Offer& bought);
void ForgetSellers();
