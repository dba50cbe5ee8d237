// The one door through which the game reports what happens in it; lower floors knock through AnalyticsPort. Each event
// carries the newest states of player, inventory, level and live events (PlayerStates.h).
#pragma once

#include <string>

#include "core/SingleInstance.h"
#include "ports/AnalyticsPort.h"

class Notification;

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

    // What the account learns of the player.
    void TrackConnect(int socialLoginCoinIncentive) override;
    void SetServerUserId(const std::string& serverUserId) override;
    static void SetEmail(const std::string& email);

    // Asks the player whether the phone may tell news of the game.
    void RegisterForPushAndLocalNotifications();

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;

  private:
    void AskForAddress();
    Routine SetCrmIdOnServer(std::string id);

    void OnPurchaseSuccessful();
    void OnPurchaseFailed(const Notification& note);
    void OnConnectivityChange(const Notification& note);
    void OnGameWon();
    void OnUserDetails();
    void OnViewingMap();
    void OnChangedLanguage();

    bool isFirstRetrievalOfIP = true;
    std::string waitingPushText;  // until the player has closed it
};
