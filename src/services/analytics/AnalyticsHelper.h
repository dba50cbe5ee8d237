// The one door through which the game reports what happens in it. Lower floors knock through AnalyticsPort. Each event
// carries the newest state of player, inventory, level and live events (PlayerStates.h).
#pragma once

#include <optional>
#include <string>

#include "core/SingleInstance.h"
#include "core/messages/Notification.h"
#include "ports/AnalyticsPort.h"
#include "publisher_sdk/base/EconomyChange.h"

// What a product costs in the player's own shop.
struct LocalPrice {
    double amount = 0;
    std::string currency;  // "SAR"
};

class AnalyticsHelper : public SingleInstance<AnalyticsHelper>, public AnalyticsPort {
  public:
    void SendEvent(std::string_view name, const AnalyticsProperties& properties = {},
                   const EconomyChange& change = {}) override;
    void TrackEconomyChange(std::string_view action, int coinsChange, const EconomyChange& itemsGained = {}) override;
    void TrackItemExchange(const EconomyChange& change) override;
    void TrackMilestone(const Milestone& milestone) override;
    void TrackFtueCompleted(unsigned version) override;
    void SendAttributionEvent(std::string_view name, const AnalyticsProperties& properties) override;
    void SendLevelAttribution(int levelNumber) override;
    void GetCurrentState() override;

    // Paid with money. The price is missing where the shop knows nothing of the product.
    void PurchaseSuccessful(const std::optional<LocalPrice>& price);

    // What the account learns of the player.
    void TrackConnect(int coins);  // the first login, and what it paid
    void SetServerUserId(const std::string& id);
    static void SetEmail(const std::string& email);

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    void AskForPush();
    void AskForAddress();
    Routine ReportAdvertisingId(std::string id);

    void OnPurchaseFailed(const Notification& note);
    void OnConnectivityChange(const Notification& note);
    void OnSpentCoins(const Notification& note);
    void OnGameStart();
    void OnGameLost();
    void OnGameWon();
    void OnSelectedMapNode(const Notification& note);
    void OnUserDetails();
    void OnViewingMap();
    void OnChangedLanguage();

    std::optional<long long> awaySince;  // UTC seconds
    bool hasAskedForAddress = false;
};
