// The shop of a game that runs within the social network's own pages, behind the same door as that of a phone. Prices
// are worked out in the player's currency; a payment stays pending at the game server until its goods are safe.
#pragma once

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

    void ProcessPendingPayments();

  private:
    static Quorvane::SocialNetwork* Network();
    static std::string Token();  // empty: nobody is logged in
    void TakeProducts(const std::vector<CanvasProduct>& products);
    void Pay(const std::string& product, const NewCanvasPayment& payment);
    void Tell(const CanvasPayment& payment);

    Component& owner;
    std::vector<Quorvane::ShopProduct> shelf;
    CanvasCurrency currency;
    bool isAsking = false;
};
