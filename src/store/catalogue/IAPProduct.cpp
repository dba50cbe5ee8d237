/*
 * Keeps the shop's products in one list that `SetProducts` replaces as a whole, so pointers from
 * `FindProduct` mustn't be kept across such a call.
 */
#include "store/catalogue/IAPProduct.h"

#include <algorithm>

namespace {

std::vector<IAPProduct>& All() {
    static std::vector<IAPProduct> all;
    return all;
}

}  // namespace

const IAPProduct* FindProduct(std::string_view product) {
    const auto found = std::ranges::find(All(), product, &IAPProduct::productId);
    return found == All().end() ? nullptr : &*found;
}

void SetProducts(std::vector<IAPProduct> products) { All() = std::move(products); }
bool HasProducts() { return !All().empty(); }
