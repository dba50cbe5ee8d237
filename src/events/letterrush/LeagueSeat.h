// The player's seat in a league, on the device and at the game server. The server answers late, twice or never: what a
// seat has brought is stored before the server hears that it is known, and until it has heard, nothing new is asked.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "events/letterrush/LeaderboardQuestions.h"
#include "events/letterrush/LetterRushData.h"

class LeagueSeat {
  public:
    struct Result {
        int rank = 0;
        LetterRushLeague league = LetterRushLeague::copper;  // in which it was reached
        std::string period;                                  // in which it arrived
    };
    using Scores = std::optional<std::vector<EventLeaderboardScore>>;

    LeagueSeat(Component& newOwner, const LetterRushData& newData) : owner(newOwner), data(newData) {}

    static std::string UserId();
    static int OwnPlace(const std::vector<EventLeaderboardScore>& scores);  // 0: the player isn't among them

    LetterRushLeague CurrentLeague() const;    // without a seat: that of the next one
    bool IsTaken() const;                      // the player has won it
    bool HasLeaderboard() const;               // and the server has told among whom it is
    bool IsOfRunningPeriod() const;            // as far as the device knows
    std::optional<Result> LastResult() const;  // of the seat before

    void Take();
    void Leave(int rank);  // the league is over
    void TellServer(std::function<void(bool hasHeard)> then = {});

    void GetLeaderboardId(std::function<void(std::optional<std::string>)> then = {});
    void GetLeaderboardScores(std::function<void(const Scores&)> then);  // nothing: the server doesn't say
    void IncrementProgress(int letters, std::function<void()> then);

    // The place in a league that is over, if it is news; 0 otherwise.
    void CheckForRewards(std::function<void(int rank)> then);

  private:
    Routine AskForLeaderboard(std::function<void(std::optional<std::string>)> then);
    int NewsIn(std::optional<int> rank);
    bool HasUntoldResult() const;

    Component& owner;
    const LetterRushData& data;
    bool isChecking = false;
};
