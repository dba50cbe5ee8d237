// Stands in for the phone's shop on a desk, and takes no money. Products and prices are those of the development server
// or, without one, of assets/settings/LocalShop.json. What has been paid for and not been finished stands in shop.json
// in the private data folder, so it outlives the game as in a real shop. Subscriptions stand in subscriptions.json; as
// everywhere where no money is taken, their month lasts five minutes.
#pragma once

#include <chrono>
#include <nlohmann/json.hpp>
#include <set>
#include <string>

#include "engine/base/Json.h"
#include "engine/object/Component.h"
#include "publisher_sdk/vendors/ShopService.h"

namespace Quorvane {

class LocalShop : public ShopService {
  public:
    enum class Answer {
        Pays,
        Refuses,
        LosesAnswer,  // it is paid for, and the game hears of it with its next start
        PaysLater     // somebody has to agree first, which takes a while
    };
    using Reply = std::function<void(Answer)>;
    // Asks the player. Without it everything is paid.
    static inline std::function<void(const ShopProduct&, Reply)> askPlayer;

    // Asks whether a subscription shall be renewed; without it everything stays as it is.
    using Renews = std::function<void(bool)>;
    static inline std::function<void(const ShopProduct&, bool isRenewed, Renews)> askAboutRenewal;
    static constexpr std::chrono::minutes month{5};

    explicit LocalShop(Component& owner);

    void Open(std::vector<CrossPlatformProduct> products) override;
    void Buy(const std::string& product, const std::string& payload) override;
    bool IsAskingPlayer() const override { return isAsking; }
    void Finish(const std::string& transaction) override;
    void Repeat() override;
    bool IsSubscribed(const std::string& product) const override;
    void ManageSubscription(const std::string& product) override;
    void Restore(std::function<void(bool hasAny)> then) override;

    static std::string StateFile();
    static std::string SubscriptionsFile();

  private:
    Routine FetchProducts(std::vector<CrossPlatformProduct> wanted);
    Routine Ask(std::string product);
    Routine TellPaid(ShopPurchase purchase, double secondsLater);
    Routine RepeatSoon();
    void TellUnfinished();
    void Tell(const ShopPurchase& purchase);
    ShopPurchase Charge(const std::string& product);

    const ShopProduct* Find(const std::string& product) const;
    Routine RestoreSoon(std::function<void(bool)> then);
    void SetRenewed(const std::string& product, bool isRenewed);

    Component& owner;
    std::vector<ShopProduct> shelf;
    Json purchases;                  // {"transaction", "product"} each, the oldest first
    Json subscriptions;              // by product: {"begun", "ends"} in seconds; 0: it is renewed
    std::set<std::string> unagreed;  // transactions, until somebody has agreed to pay
    bool isAsking = false;
};

}  // namespace Quorvane
