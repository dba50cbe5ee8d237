// The shop of a game that runs within the social network's own pages, behind the same door as that of a phone. Prices
// are worked out in the player's currency; a payment stays pending at the game server until its goods are safe.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "publisher_sdk/vendors/ShopService.h"
#include "publisher_sdk/vendors/SocialNetwork.h"
#include "store/purchases/CanvasPayments.h"

struct CanvasCurrency {
    std::string code = "USD";
    double perDollar = 0;        // 0: not known, so dollars are shown
    long long minorUnits = 100;  // in one unit

    double LocalPrice(double dollars) const;  // to whole minor units, halves to the even one
    std::string PriceText(double price) const;

    static CanvasCurrency Read(const std::string& graphAnswer);
};

class FacebookStoreManager : public Quorvane::ShopService {
  public:
    explicit FacebookStoreManager(Component& ownOwner) : owner(ownOwner) {}

    void Open(std::vector<Quorvane::CrossPlatformProduct> wanted) override;
    void Buy(const std::string& product, const std::string& payload) override;
    bool IsAskingPlayer() const override { return isAsking; }
    void Finish(const std::string& transaction) override;
    void Repeat() override { ProcessPendingPayments(); }
    void Restore(std::function<void(bool hasAny)> then) override { RestorePayments(std::move(then)); }

    void ProcessPendingPayments();
    void RestorePayments(std::function<void(bool hasAny)> then = {});  // of goods that last

    // Paid with the phone's bill: each price of the country buys as many coins as it is worth.
    static constexpr const char* coins = "coins";
    std::string mobileCountry() const { return pricePoints.country; }
    void ChooseCountry(const std::string& country) { pricePoints.country = country; }
    std::vector<std::string> possibleMobileCountries() const { return pricePoints.Countries(); }
    std::vector<Quorvane::ShopProduct> GetIAPProductsFromPricePoints() const;
    int CoinsFor(const Quorvane::ShopProduct& pricePoint) const;
    void Purchase(const std::string& product, int quantity, const std::string& pricePointId = {});

  private:
    static Quorvane::SocialNetwork* Network();
    static std::string Token();  // empty: nobody is logged in
    void TakeProducts(const std::vector<CanvasProduct>& products);
    void Pay(const std::string& product, const Quorvane::SocialPayment& asked);
    void Tell(const CanvasPayment& payment);
    const Quorvane::ShopProduct* Shown(const std::string& product) const;

    Component& owner;
    std::vector<Quorvane::ShopProduct> shelf;
    CanvasCurrency currency;
    PricePoints pricePoints;
    std::set<std::string> begun;  // payments of which the player has heard that they take their time
    bool isAsking = false;
    bool isRestoring = false;
};
