// The bundle beside the offer to go on: after some lost levels, whoever has few coins can go on with it. How many
// levels is drawn anew each time.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "player/inventory/Offer.h"
#include "ports/EndGamePurchasePort.h"
#include "ports/RewardChest.h"

class Notification;
class UIEndOfGameBundle;

// The remote group of that name.
struct EndGamePurchaseData {
    std::vector<ChestPrizeData> items;
    std::string sku;
    std::string bundle_id;
    std::string discount_loca;  // "+200%"
    int min_attempts = 0;
    int max_attempts = 0;
    bool only_close_loss = false;
    int max_coins = 0;
    bool enabled = false;

    static EndGamePurchaseData Read();
};

class EndGamePurchaseManager : public SingleInstance<EndGamePurchaseManager>, public EndGamePurchasePort {
  public:
    const EndGamePurchaseData& getEGPData() const { return data; }

    bool IsEnabled() const override { return data.enabled; }
    bool HasToShowBundle() const override;
    void ResetAttempts() override;
    void IncreaseAttemptCounter();
    void ShowBundle() override;
    // Below another screen that offers to go on. While the shop is asked, that one can't be left.
    void ShowBundleIn(Object& place, std::function<void(bool)> setCloseable);
    void HideBundle() override;
    void PurchaseBundle();

    void OnBegin() override;
    void OnDestroy() override;

  private:
    void Init();
    Offer Bundle() const;
    void OnPurchase(const Notification& note);
    Routine GoOnSoon();
    bool GoOn();

    EndGamePurchaseData data;
    Handle<UIEndOfGameBundle> panel;
    std::function<void(bool)> setCloseable;
    bool isAsking = false;  // the shop of the phone
};
