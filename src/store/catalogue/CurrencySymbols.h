// Signs of currencies, for prices that the game works out itself. What the shop sells shows the shop's own text.
#pragma once

#include <string>
#include <string_view>

// "R$19.90". A long sign keeps a distance; an unknown currency shows its code.
std::string PriceText(std::string_view currencyCode, double amount);
