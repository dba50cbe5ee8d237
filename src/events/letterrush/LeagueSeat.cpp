#include "events/letterrush/LeagueSeat.h"

#include <algorithm>
#include <utility>

#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "engine/storage/Preferences.h"
#include "social/account/SocialManager.h"

namespace {

constexpr const char* isGatheringKey = "LetterRushIsInEngagementPhase";  // letters for a seat
constexpr const char* leagueKey = "LetterRushLeague";
constexpr const char* leaderboardKey = "LetterRushLeaderboardIdLIVE";
constexpr const char* leaderboardPeriodKey = "LetterRushLeaderboardPeriod";  // in which it was asked for
constexpr const char* leaderboardUserKey = "LetterRushLeaderboardUser";      // by whom
constexpr const char* resultKey = "LetterRushResult";            // "4,silver,2018-07-30T00:00:00 84 12 - LR"
constexpr const char* isResultToldKey = "LetterRushResultTold";  // to the server
constexpr const char* waitingLettersKey = "LetterRushWaitingLetters";

// Another player's is of no use to whoever plays now.
std::string CachedLeaderboardId() {
    const std::string id = QXPrefs::GetString(leaderboardKey);
    const bool isOwn = QXPrefs::GetString(leaderboardUserKey, LeagueSeat::UserId()) == LeagueSeat::UserId();
    return isOwn && IsLeaderboardId(id) ? id : "";
}

void ForgetLeaderboard() { QXPrefs::SetString(leaderboardKey, ""); }

}  // namespace

std::string LeagueSeat::UserId() { return SocialManager::ServerUserId(); }

int LeagueSeat::OwnPlace(const std::vector<EventLeaderboardScore>& scores) {
    const auto own = std::ranges::find(scores, UserId(), &EventLeaderboardScore::userId);
    return own == scores.end() ? 0 : static_cast<int>(own - scores.begin()) + 1;
}

LetterRushLeague LeagueSeat::CurrentLeague() const {
    const int league = QXPrefs::GetInt(leagueKey);
    const bool isKnown = league >= 0 && league <= static_cast<int>(LetterRushLeague::diamond);
    return isKnown ? LetterRushLeague(league) : LetterRushLeague::copper;
}

bool LeagueSeat::IsTaken() const { return QXPrefs::GetInt(isGatheringKey, 1) != 1; }
bool LeagueSeat::HasLeaderboard() const { return !CachedLeaderboardId().empty(); }
bool LeagueSeat::IsOfRunningPeriod() const { return QXPrefs::GetString(leaderboardPeriodKey) == data.Id(); }

std::optional<LeagueSeat::Result> LeagueSeat::LastResult() const {
    const std::vector<std::string> parts = RemoteValues::Split(QXPrefs::GetString(resultKey));
    if (parts.size() != 3) return {};
    const auto rank = RemoteValues::Parse<int>(parts[0]);
    const auto league = FromName<LetterRushLeague>(parts[1]);
    if (!rank || !league) return {};
    return Result{*rank, *league, parts[2]};
}

void LeagueSeat::Take() { QXPrefs::SetInt(isGatheringKey, 0); }

void LeagueSeat::Leave(int rank) {
    const LetterRushLeague league = CurrentLeague();
    const Preferences::Transaction together;
    QXPrefs::SetString(resultKey, Text(rank, ",", NameOf(league), ",", data.Id()));
    QXPrefs::SetInt(isResultToldKey, 0);
    QXPrefs::SetInt(leagueKey, static_cast<int>(data.LeagueAfter(league, rank)));
    QXPrefs::SetInt(isGatheringKey, 1);
    QXPrefs::SetInt(waitingLettersKey, 0);
    ForgetLeaderboard();
}

bool LeagueSeat::HasUntoldResult() const { return LastResult() && QXPrefs::GetInt(isResultToldKey) == 0; }

void LeagueSeat::TellServer(std::function<void(bool)> then) {
    if (!then) then = [](bool) {};
    if (UserId().empty() || !Preferences::SaveForGood()) return then(false);
    Ask<std::string>(owner, ResetEventLeaderboardLastPos(UserId()),
                     [then = std::move(then)](const std::optional<std::string>& answer) {
                         if (answer) QXPrefs::SetInt(isResultToldKey, 1);
                         then(answer.has_value());
                     });
}

// ---- among whom it is

void LeagueSeat::GetLeaderboardId(std::function<void(std::optional<std::string>)> then) {
    if (!then) then = [](const auto&) {};
    const std::string known = CachedLeaderboardId();
    if (!known.empty() || UserId().empty()) return then(known.empty() ? std::nullopt : std::optional(known));
    owner.Start(AskForLeaderboard(std::move(then)));
}

// From here on the server counts on the player's seat: it has to outlive a power cut, and so has the mark that the last
// place is told, or the next one would be taken for it. What the level brought is stored by the next frame.
Routine LeagueSeat::AskForLeaderboard(std::function<void(std::optional<std::string>)> then) {
    co_await NextFrame();
    if (!Preferences::SaveForGood()) {
        then({});
        co_return;
    }
    if (HasUntoldResult()) {
        TellServer([this, then](bool hasHeard) { hasHeard ? GetLeaderboardId(then) : then({}); });
        co_return;
    }
    // An answer that comes after the end of the period, or of the seat, is for nobody; nor is one for somebody else.
    const std::string league = Text(NameOf(CurrentLeague()), "LIVE");
    Ask<std::string>(
        owner, GetEventLeaderboardId(UserId(), league),
        [this, then = std::move(then), period = data.Id(), user = UserId()](std::optional<std::string> id) {
            if (!IsTaken() || period != data.Id() || user != UserId()) id.reset();
            if (id) {
                const Preferences::Transaction together;
                QXPrefs::SetString(leaderboardKey, *id);
                QXPrefs::SetString(leaderboardPeriodKey, period);
                QXPrefs::SetString(leaderboardUserKey, user);
            }
            then(id);
        });
}

void LeagueSeat::GetLeaderboardScores(std::function<void(const Scores&)> then) {
    GetLeaderboardId([this, then = std::move(then)](const std::optional<std::string>& id) {
        if (!id) return then({});
        Ask<std::vector<EventLeaderboardScore>>(owner, GetEventLeaderboardScores(*id), then);
    });
}

// Whoever isn't in a league yet joins one with his letters. Those that are won offline, or don't get through, wait;
// where only the answer is lost they may have been counted, and counting twice would be unfair to the others.
void LeagueSeat::IncrementProgress(int letters, std::function<void()> then) {
    letters += QXPrefs::GetInt(waitingLettersKey);
    const bool canGo = ConnectivityPollManager::HasInternet() && !UserId().empty();
    QXPrefs::SetInt(waitingLettersKey, canGo ? 0 : letters);
    if (!canGo) return;
    GetLeaderboardId([this, letters, then = std::move(then)](const std::optional<std::string>&) {
        auto question = IncrementEventLeaderboardProgress(UserId(), letters);
        question.onUndone = [this, letters, user = UserId()] {
            if (!IsTaken() || user != UserId()) return;
            QXPrefs::SetInt(waitingLettersKey, QXPrefs::GetInt(waitingLettersKey) + letters);
        };
        Ask<std::string>(owner, std::move(question), [then](const std::optional<std::string>& answer) {
            if (answer) then();
        });
    });
}

// ---- how it ends

// Until the server has heard that its last answer is known, it can only give it again.
void LeagueSeat::CheckForRewards(std::function<void(int)> then) {
    if (HasUntoldResult()) {
        TellServer();
        return then(0);
    }
    if (isChecking || !data.IsEnabled || UserId().empty()) return then(0);
    if (QXPrefs::GetInt(waitingLettersKey) > 0) IncrementProgress(0, [] {});
    isChecking = true;
    Ask<int>(owner, CheckForEventLeaderboardRewards(UserId()), [this, then = std::move(then)](std::optional<int> rank) {
        isChecking = false;
        then(NewsIn(rank));
    });
}

int LeagueSeat::NewsIn(std::optional<int> rank) {
    if (rank == 0 && !IsOfRunningPeriod()) ForgetLeaderboard();
    if (!rank || *rank <= 0) return 0;
    const auto last = LastResult();
    // Where no seat was taken here, another device of the player may have had one.
    const bool isSame = last && *rank == last->rank;
    const bool isRepeated = last && (last->period == data.Id() || (isSame && !IsTaken()));
    if (isRepeated && isSame) TellServer();
    return isRepeated ? 0 : *rank;
}
