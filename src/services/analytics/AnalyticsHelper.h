// The one door through which the game reports what happens in it; lower floors knock through AnalyticsPort. Each event
// carries the newest states of player, inventory, level and live events (PlayerStates.h).
#pragma once

#include <optional>
#include <string>

#include "core/SingleInstance.h"
#include "ports/AnalyticsPort.h"

class Notification;

class AnalyticsHelper : public SingleInstance<AnalyticsHelper>, public AnalyticsPort {
  public:
    static constexpr int SESSION_EXPIRY_IN_MINUTES = 10;  // away for as long, and a new session begins

    void SendEvent(std::string_view name, const AnalyticsProperties& properties = {},
                   const EconomyChange& change = {}) override;
    void TrackEconomyChange(std::string_view action, int coinsChange, const EconomyChange& itemsGained = {}) override;
    void TrackItemExchange(const EconomyChange& change) override;
    void TrackMilestone(const Milestone& milestone) override;
    void TrackFtueCompleted(unsigned version) override;
    void SendAttributionEvent(std::string_view name, const AnalyticsProperties& properties) override;
    void SendLevelAttribution(int levelNumber) override;
    void GetCurrentState() override;

    // What the account learns of the player.
    void TrackConnect(int socialLoginCoinIncentive);
    void SetServerUserId(const std::string& serverUserId);
    static void SetEmail(const std::string& email);

    // Asks the player whether the phone may tell news of the game.
    void RegisterForPushAndLocalNotifications();

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    void AskForAddress();
    Routine SetCrmIdOnServer(std::string id);

    void OnPurchaseSuccessful(const Notification& note);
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
    bool isFirstRetrievalOfIP = true;
    std::string waitingPushText;  // until the player has closed it
};
