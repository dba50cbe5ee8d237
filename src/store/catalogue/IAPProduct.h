// What the shop of the phone says of a product.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct IAPProduct {
    std::string productId;
    std::string title;
    std::string price;  // to show, with its currency; labels take it through ArabicFix
    double priceDecimal = 0;
    std::string description;
    std::string currencyCode;  // ISO 4217
};

// Null until the shop has answered, and for what it doesn't sell.
const IAPProduct* FindProduct(std::string_view product);

void SetProducts(std::vector<IAPProduct> products);
bool HasProducts();
