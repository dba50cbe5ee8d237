// Wins in a row on the newest level. Each makes the flame grow, up to three steps, and a step brings presents onto the
// next board. Whoever loses that level, or leaves it, begins anew.
//
// While such a level runs, the streak is only in memory: it comes back with the win.
#pragma once

#include "core/SingleInstance.h"
#include "events/streak/WinStreakData.h"
#include "play/launch/Feature.h"

class WinStreakManager : public SingleInstance<WinStreakManager> {
  public:
    static Feature AsFeature();

    bool Is_active() const;
    long long SecondsLeft() const;
    int getTier() const;                                               // 0 to 3
    const std::vector<WinStreakPowerUp>& getPowerUps(int tier) const;  // of 1 to 3
    std::vector<VorlandexInventoryItem> getStartPowerUps() const;      // for the next level, each as often as it comes

    // The dialog comes by itself once in each of its periods.
    bool HasDialogBeenSeen() const;
    void SetDialogSeen();

    void setWinGames(int wins);
    void OnBegin() override;

  private:
    void Join(LevelStart& start) const { start.winStreakBoosts = getStartPowerUps(); }
    void DescribePlay(PlayedLevel& play) const;
    int Gain(const PlayedLevel& play) const;
    void Earn(int wins);
    std::vector<Collected> Stake() const;
    std::optional<MapSign> Sign();
    void Open() const;
    static void Invite();
    bool Show() const;
    std::vector<Reminder> Remind() const;
    void Report(AnalyticsProperties& player) const;

    TimeWindow Window() const;
    std::string Period() const;
    void OnGameStart();
    void OnGameLost();

    WinStreakData data;
    bool hasGrown = false;  // since the map was last seen
    double glowsUntil = 0;  // in real time
};
