/*
 * Stands in for a real shop: it offers two made-up products and puts what is bought into its own
 * inventory.
 */
#include "devtools/testshop/DummyStoreManager.h"

#include "devtools/CheatsManager.h"
#include "publisher_sdk/vendors/LocalShop.h"

REGISTER(DummyStoreManager);

using Quorvane::LocalShop;
using Quorvane::ShopProduct;

void DummyStoreManager::Init() {
    for (const int number : {1, 2}) {
        ShopProduct product;
        product.id = Text("testproduct", number);
        product.title = Text("Test product ", number);
        // Number 1 costs $0.99 and number 2 costs $1.99.
        product.price = Text('$', number - 1, ".99");
        products.push_back(product);
    }
}

void DummyStoreManager::Purchase(const ShopProduct& product) {
    const auto item = product.id.ends_with('1') ? DummyInventoryItem::dummyItem1 : DummyInventoryItem::dummyItem2;
    // The handle is tested when the answer comes, since this component may be gone by then.
    const auto answer = [self = Handle<DummyStoreManager>(*this), item](LocalShop::Answer given) {
        const bool isPaid = given == LocalShop::Answer::Pays;
        if (self && isPaid) self->inventory.Increment(item);
        CheatsManager::Instance()->Say(isPaid ? "Bought " : "Not bought: ", NameOf(item));
    };
    // With nobody to ask, the purchase counts as paid at once.
    LocalShop::askPlayer ? LocalShop::askPlayer(product, answer) : answer(LocalShop::Answer::Pays);
}
