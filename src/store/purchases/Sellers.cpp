#include "store/purchases/Sellers.h"

#include <algorithm>

namespace {

std::vector<Seller>& Sellers() {
    static std::vector<Seller> sellers;
    return sellers;
}

}  // namespace

void AddSeller(Seller seller) { Sellers().push_back(std::move(seller)); }
void ForgetSellers() { Sellers().clear(); }

std::vector<std::string> AllProducts() {
    std::vector<std::string> all;
    for (const Seller& seller : Sellers()) {
        for (std::string& product : seller.products()) {
            if (std::ranges::find(all, product) == all.end()) all.push_back(std::move(product));
        }
    }
    return all;
}

const Seller* FindSeller(std::string_view product) {
    for (const Seller& seller : Sellers()) {
        const std::vector<std::string> products = seller.products();
        if (std::ranges::find(products, product) != products.end()) return &seller;
    }
    return nullptr;
}

std::optional<Offer> FindOffer(std::string_view product) {
    const Seller* seller = FindSeller(product);
    if (!seller || !seller->contents) return {};
    std::vector<ChestPrizeData> contents = seller->contents(product);
    if (contents.empty()) return {};
    return Offer{.reason = std::string(product), .contents = std::move(contents), .product = std::string(product)};
}
