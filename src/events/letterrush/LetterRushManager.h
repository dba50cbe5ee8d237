// Letters of the newest level win a seat in a league, and then a place in it. When a period is over the game server
// tells the place: it is stored once, together with its chest and the league that it leads to, and only then the server
// hears that it is known.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "events/letterrush/LeaderboardQuestions.h"
#include "events/letterrush/LetterRushData.h"
#include "play/launch/Feature.h"

class Notification;

class LetterRushManager : public SingleInstance<LetterRushManager> {
  public:
    struct Result {
        int rank = 0;
        LetterRushLeague league = LetterRushLeague::copper;  // in which it was reached
        std::string period;                                  // in which it arrived
    };

    static constexpr const char* previousPositionKey = "LRleaderboardPrevPos";  // as the leaderboard last showed it

    static Feature AsFeature();

    const LetterRushData& Data() const { return data; }
    bool IsEnabled() const { return data.IsEnabled; }
    long long SecondsLeft() const { return data.Period().SecondsLeft(NowUtc()); }

    LetterRushLeague CurrentLeague() const;
    bool IsInEngagementPhase() const;
    int EngagementPhaseProgress() const;
    void TakeLetters(int letters);  // of a won level

    // Calls back once with whether a new result has come.
    void CheckForRewards(std::function<void(bool)> then = {});
    void TakeRank(int rank);  // in the league that is over
    std::optional<Result> LastResult() const;

    // Whose league it is. Nothing: the server doesn't say.
    using Scores = std::optional<std::vector<EventLeaderboardScore>>;
    void GetLeaderboardScores(std::function<void(const Scores&)> then);
    static std::string UserId();
    static int OwnPlace(const std::vector<EventLeaderboardScore>& scores);  // 0: the player isn't among them
    bool HasLeaderboard() const;

    void ShowInterstitial();  // the player asks for it
    void ShowEngagementChestAfterGameWon();

    bool IsTimeToInvite() const;  // once it has said so, it isn't any more
    void LeaderboardShowing();    // to the others, too: whoever has no name is asked for one

    void OnBegin() override;
    void OnApplicationPause(bool isPaused) override;

  private:
    void Join(LevelStart& start) const;
    void DescribePlay(PlayedLevel& play) const;
    std::vector<Collected> Stake() const;
    int Gain(const PlayedLevel&) const { return lettersInProgress; }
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
    void ReportLetters(int letters);
    void CountPostLevelLeaderboard();
    void LookUpPlace();
    bool ShowPlace() const;
    void GetLeaderboardId(std::function<void(std::optional<std::string>)> then);
    Routine AskForLeaderboard(std::function<void(std::optional<std::string>)> then);
    bool HasUntoldResult() const;
    void TellServer(std::function<void(bool hasHeard)> then = {});
    void QueueResult();
    bool ShowResult();
    void ReportProgression(std::string_view type, int rank, int letters, const EconomyChange& change) const;

    LetterRushData data;
    int lettersInProgress = 0;
    bool doesLevelCount = false;
    bool showLeaderboard = false;
    int placeAfterLevel = 0;
    bool isChecking = false;
    bool hasSeenMap = false;
};
