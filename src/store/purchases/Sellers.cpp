/*
 * Keeps the list of sellers and answers from it which products exist, what a product holds and
 * what must be stored along with a purchase. Sellers are asked afresh on each call, so changed
 * settings show up without registering again. The order of registration matters to FindOffer,
 * where the first seller with an answer wins.
 */
#include "store/purchases/Sellers.h"

#include <algorithm>

#include "store/purchases/Wishes.h"

namespace {

std::vector<Seller>& Sellers() {
    static std::vector<Seller> sellers;
    return sellers;
}

bool Sells(const Seller& seller, std::string_view product) {
    const std::vector<std::string> products = seller.products();
    return std::ranges::find(products, product) != products.end();
}

}  // namespace

void AddSeller(Seller seller) { Sellers().push_back(std::move(seller)); }
void ForgetSellers() { Sellers().clear(); }

std::vector<std::string> AllProducts() {
    std::vector<std::string> all = Wishes::Products();
    for (const Seller& seller : Sellers()) {
        for (std::string& product : seller.products()) {
            if (std::ranges::find(all, product) == all.end()) all.push_back(std::move(product));
        }
    }
    return all;
}

// A seller without a `reason` is matched by product alone. Several sellers may match, and each
// gets the same offer, with whatever the ones before it have already taken out.
void StoreWithPurchase(Offer& bought) {
    for (const Seller& seller : Sellers()) {
        const bool isItsOffer = !seller.reason.empty() && seller.reason == bought.reason;
        if (seller.alsoStore && (isItsOffer || Sells(seller, bought.product))) seller.alsoStore(bought);
    }
}

// Who names no contents gives them by what is stored along.
std::optional<Offer> FindOffer(std::string_view product) {
    for (const Seller& seller : Sellers()) {
        if (!Sells(seller, product)) continue;
        Offer offer{.reason = std::string(product), .product = std::string(product)};
        if (seller.contents) offer.contents = seller.contents(product);
        // A seller with a `contents` function that returns nothing is passed over and the next one
        // is asked. One without that function gives an offer with empty contents.
        if (!seller.contents || !offer.contents.empty()) return offer;
    }
    return {};
}
