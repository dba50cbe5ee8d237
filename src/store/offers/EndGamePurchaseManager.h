// The bundle beside the offer to go on: after some lost levels, whoever has few coins can go on with it. How many
// levels is drawn anew each time.
#pragma once

#include <string>
#include <vector>

#include "core/SingleInstance.h"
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
    void HideBundle() override;
    void PurchaseBundle();

    void OnBegin() override;
    void OnDestroy() override;

  private:
    void Init();
    static void SetCloseable(bool isCloseable);
    void OnPurchase(const Notification& note);
    bool GoOn();

    EndGamePurchaseData data;
    Handle<UIEndOfGameBundle> panel;
    bool isAsking = false;  // the shop of the phone
};
