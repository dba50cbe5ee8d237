// Letters of the newest level win a seat in a league, and then a place in it. When a period is over the place brings
// its chest, and leads to the next league.
#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "events/letterrush/LeagueSeat.h"
#include "play/launch/Feature.h"

class Notification;

class LetterRushManager : public SingleInstance<LetterRushManager> {
  public:
    static constexpr const char* previousPositionKey = "LRleaderboardPrevPos";  // as the leaderboard last showed it

    static Feature AsFeature();

    const LetterRushData& Data() const { return data; }
    LeagueSeat& Seat() { return seat; }
    bool IsEnabled() const { return data.IsEnabled; }
    long long SecondsLeft() const { return data.Period().SecondsLeft(NowUtc()); }

    bool IsInEngagementPhase() const;  // the player still gathers letters for a seat
    int EngagementPhaseProgress() const;
    void TakeLetters(int letters);  // of a won level

    // Calls back once with whether a new result has come.
    void CheckForRewards(std::function<void(bool)> then = {});
    void TakeRank(int rank);  // in the league that is over

    void ShowInterstitial();  // the player asks for it
    void ShowEngagementChestAfterGameWon();
    void LeaderboardShowing();  // to the others, too: whoever has no name is asked for one

    void OnBegin() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    void Join(LevelStart& start) const;
    void DescribePlay(PlayedLevel& play) const;
    int Gain(const PlayedLevel&) const { return lettersInProgress; }
    std::vector<Collected> Stake() const;
    void Greet(int daysUnplayed);
    std::vector<Reminder> Remind() const;
    std::optional<RunningEvent> Running() const;
    bool LeadToLeague();

    void OnGameStart();
    void OnWordMatched(const Notification& note);
    void OnViewingMap() { hasSeenMap = true; }
    Collected Letters() const;
    Routine CheckAtStart();

    void WinSeat();
    void CheckShowLetterRush();
    void CountPostLevelLeaderboard();
    void LookUpPlace();
    bool ShowPlace() const;
    void QueueResult();
    bool ShowResult();
    void ReportProgression(std::string_view type, int rank, int letters, const EconomyChange& change) const;

    LetterRushData data;
    LeagueSeat seat{*this, data};
    int lettersInProgress = 0;
    bool doesLevelCount = false;
    bool showLeaderboard = false;
    int placeAfterLevel = 0;
    bool hasSeenMap = false;
};
