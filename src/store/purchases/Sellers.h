// Everybody who sells for money.
#pragma once

#include "store/purchases/Purchase.h"

std::vector<std::string> AllProducts();  // each once
const Seller* FindSeller(std::string_view product);
void ForgetSellers();
