#include "devtools/testshop/DummyStoreManager.h"

#include "devtools/CheatsManager.h"
#include "publisher_sdk/vendors/LocalShop.h"

static const Registered<DummyStoreManager> registered("DummyStoreManager");

using Quorvane::LocalShop;

void DummyStoreManager::Init() {
    products = {{.id = "testproduct1", .title = "Test product 1", .price = "$0.99"},
                {.id = "testproduct2", .title = "Test product 2", .price = "$1.99"}};
}

void DummyStoreManager::Purchase(const Quorvane::ShopProduct& product) {
    const auto item = product.id.ends_with('1') ? DummyInventoryItem::dummyItem1 : DummyInventoryItem::dummyItem2;
    const auto answer = [self = Handle<DummyStoreManager>(*this), item](LocalShop::Answer given) {
        const bool isPaid = given == LocalShop::Answer::Pays;
        if (self && isPaid) self->inventory.Increment(item);
        CheatsManager::Instance()->Say(isPaid ? "Bought " : "Not bought: ", NameOf(item));
    };
    LocalShop::askPlayer ? LocalShop::askPlayer(product, answer) : answer(LocalShop::Answer::Pays);
}
