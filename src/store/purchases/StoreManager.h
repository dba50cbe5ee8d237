// Opens the phone's shop with everything that the game sells, and knows what the shop says of it.
#pragma once

#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "ports/StorePort.h"

class Notification;

class StoreManager : public SingleInstance<StoreManager>, public StorePort {
  public:
    bool IsOpen() const override;
    bool OffersSubscription() const override;
    bool HasActiveSubscription() const override;
    bool IsSaleOn() const override;
    bool IsOnItsWay(std::string_view product) const override;
    void BuyByLink(std::string_view product, const std::vector<ChestPrizeData>& contents,
                   const std::string& campaignOffer) override;

    void OnBegin() override;
    void OnDestroy() override;

  private:
    Routine OpenSoon();
    Routine WatchSubscription();
    void Open();
    void OnConnectivityChange(const Notification& note);
    void OpenAgain();
    void TakeProducts();

    bool hasOpened = false;
};
