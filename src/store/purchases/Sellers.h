// Everybody who sells for money.
#pragma once

#include "store/purchases/Purchase.h"

std::vector<std::string> AllProducts();  // each once
// What each of those who sell it has to remember.
void StoreWithPurchase(std::string_view product);
void ForgetSellers();
