// Power-ups together for fewer coins than one by one. Each player has some hours from the first start within the sale,
// and buys it once.
#pragma once

#include <optional>
#include <string>

#include "core/SingleInstance.h"
#include "core/time/PersonalEnd.h"
#include "play/launch/Feature.h"
#include "player/inventory/Offer.h"

class SaleOfferData : public SingleInstance<SaleOfferData> {
  public:
    static Feature AsFeature();

    bool IsRunning() const { return SecondsLeft() > 0; }
    long long SecondsLeft() const;  // -1: there is none, or it is bought
    std::optional<Moment> LocalEndDateUTC() const { return End().At(); }
    const std::string& Id() const { return id; }

    const Offer& GetOffer() const { return offer; }
    int UndiscountedPriceInCoins() const { return undiscountedPriceInCoins; }
    int SavingPercent() const;

    bool BuyOffer() const;  // false: too few coins, or it is over

    void OnBegin() override;

  private:
    PersonalEnd End() const { return {id + "LocalEndDate"}; }
    void ParseFromDynamicData();
    void OnViewingMap();

    std::string id;  // when it ends and what it holds: what differs is another offer
    Offer offer;
    int undiscountedPriceInCoins = 0;
};
