// The shop of the phone. It knows the products, asks the player over the game, takes the money, and repeats each
// purchase with every start until it is told that the goods are safe.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Component;

namespace Quorvane {

enum class ProductType { Consumable, NonConsumable, Subscription };

// A product of the game, with its name in each shop.
struct CrossPlatformProduct {
    ProductType type = ProductType::Consumable;
    std::string ReferenceName;  // within the game
    std::string IosId = {};
    std::string AndroidId = {};
    std::string AmazonId = {};
    std::string WindowsId = {};
    std::string SamsungId = {};
};

struct ShopProduct {
    std::string id;  // its reference name, also below
    std::string title;
    std::string description;
    std::string price;  // to show
    double priceDecimal = 0;
    std::string currency;  // ISO 4217
    ProductType type = ProductType::Consumable;
};

struct ShopPurchase {
    std::string product;
    std::string transaction;  // never used twice
    std::string receipt = {};
    int quantity = 1;
};

class ShopService {
  public:
    // That of the desk, unless another has been put in its place. Works as routines of the owner.
    static std::unique_ptr<ShopService> Make(Component& owner);
    static inline std::function<std::unique_ptr<ShopService>(Component& owner)> makeOther;

    virtual ~ShopService() = default;

    // Whom it tells. Never within a call.
    std::function<void(std::vector<ShopProduct>)> onOpened = [](const auto&) {};
    std::function<void(const std::string& reason)> onClosed = [](const auto&) {};
    std::function<void(const ShopPurchase&)> onPaid = [](const auto&) {};
    std::function<void(const std::string& product, const std::string& reason)> onRefused = [](const auto&,
                                                                                              const auto&) {};

    virtual void Open(std::vector<CrossPlatformProduct> products) = 0;
    virtual void Buy(const std::string& product, const std::string& payload) = 0;
    virtual bool IsAskingPlayer() const = 0;  // its own page lies over the game
    virtual void Finish(const std::string& transaction) = 0;
    virtual void Repeat() = 0;  // now, what it would repeat with the next start: its word may have been lost

    // Subscriptions go on until the player ends them on the shop's own page. Not every shop has any.
    virtual bool IsSubscribed(const std::string& /*product*/) const { return false; }
    virtual void ManageSubscription(const std::string& /*product*/) {}
    // What lasts, and was bought on another device. Calls back when it is known here, with whether there is any.
    virtual void Restore(std::function<void(bool hasAny)> then) { then(false); }
};

}  // namespace Quorvane
