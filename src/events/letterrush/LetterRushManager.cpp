#include "events/letterrush/LetterRushManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "events/LevelsThatCount.h"
#include "events/letterrush/UILetterRushInterstitialDialog.h"
#include "map/MapViewManager.h"
#include "map/menu/NewInfoBar.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "play/lessons/TutorialManager.h"
#include "player/inventory/Offer.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/SocialManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LetterRushManager);

namespace {

using namespace SRResources::CanvasScreens;

constexpr const char* nameOfEvent = "Letter Rush";
constexpr int levelsForSeat = 8;
constexpr int chestAndWords = 2;  // screens

constexpr const char* seatChestKey = "LetterRushSeatChest";  // until it was opened, and the leagues explained
constexpr const char* isGatheringKey = "LetterRushIsInEngagementPhase";
constexpr const char* gatheredKey = "LetterRushEngagementPhaseProgress";
constexpr const char* lettersKey = "LetterRushLeaderboardCampaignScore";  // since the seat was won
constexpr const char* leagueKey = "LetterRushLeague";
constexpr const char* leaderboardKey = "LetterRushLeaderboardIdLIVE";
constexpr const char* leaderboardPeriodKey = "LetterRushLeaderboardPeriod";  // in which it was asked for
constexpr const char* resultKey = "LetterRushResult";            // "4,silver,2018-07-30T00:00:00 84 12 - LR"
constexpr const char* isResultToldKey = "LetterRushResultTold";  // to the server
constexpr const char* isResultShownKey = "LetterRushResultShown";
constexpr const char* leaderboardsTodayKey = "LetterRushInterstitials";  // after levels

constexpr PeriodKey wasInvited("HasAlreadySeenLetterRushEngagementInterstitial{P}");
constexpr PeriodKey nextInvitation("{P}NextShowInterstitialIndex");
constexpr PeriodKey hourOfFirstInvitation("{P}FirstInterstitialHour");  // since 1970

std::string CachedLeaderboardId() {
    const std::string id = QXPrefs::GetString(leaderboardKey);
    return IsLeaderboardId(id) ? id : "";
}

void ForgetLeaderboard() { QXPrefs::SetString(leaderboardKey, ""); }

std::string ChestOf(const LetterRushManager::Result& result) { return "letter rush " + result.period; }

int HoursSince1970() { return static_cast<int>(NowUtc().time_since_epoch() / std::chrono::hours(1)); }

std::string Fixed(std::string_view key, std::initializer_list<std::string_view> values) {
    return StringExtension::ArabicFix(Format(Localization::Get(key), values));
}

}  // namespace

Feature LetterRushManager::AsFeature() {
    return {.name = "letterRush",
            .join = IfThere(&LetterRushManager::Join),
            .describe = IfThere(&LetterRushManager::DescribePlay),
            .gain = IfThere(&LetterRushManager::Gain),
            .earn = IfThere(&LetterRushManager::TakeLetters),
            .stake = IfThere(&LetterRushManager::Stake),
            .open = IfThere(&LetterRushManager::ShowInterstitial),
            .greet =
                [](int daysUnplayed) {
                    if (daysUnplayed > 0) QXPrefs::SetInt(leaderboardsTodayKey, 0);
                },
            .remind = IfThere(&LetterRushManager::Remind),
            .running = IfThere(&LetterRushManager::Running),
            .levelMark = [] { return Find() && Find()->IsEnabled() ? Image("leagueSign") : Image(); },
            .leadToLeague = IfThere(&LetterRushManager::LeadToLeague)};
}

void LetterRushManager::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::LetterRush, *this, [this] {
        data.IsEnabled = false;
        data = LetterRushData::ParseFromDynamicData();
        if (MapViewManager* map = MapViewManager::Find()) map->ShowChanges();
        if (!QXPrefs::GetString(seatChestKey).empty()) CheckShowLetterRush();
        if (IsEnabled() && WindowsManager::Find()) {
            GUIManager::ShowGUIQueue(GUI_LetterRushInterstitialDialog, FeatureScreens::LetterRushFeature, {},
                                     {.isDue = IfThere(&LetterRushManager::IsTimeToInvite)});
        }
    });
    NotificationCenter::AddListener({this, &LetterRushManager::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &LetterRushManager::OnWordMatched}, NotificationType::WordMatched);
    NotificationCenter::AddListener({this, &LetterRushManager::OnViewingMap}, NotificationType::ViewingMap);
    NotificationCenter::AddListener({this, &LetterRushManager::LeaderboardShowing},
                                    NotificationType::ClosedLetterRushInterstitial);
    Start(CheckAtStart());
}

std::string LetterRushManager::UserId() { return SocialManager::ServerUserId(); }

int LetterRushManager::OwnPlace(const std::vector<EventLeaderboardScore>& scores) {
    const auto own = std::ranges::find(scores, UserId(), &EventLeaderboardScore::userId);
    return own == scores.end() ? 0 : static_cast<int>(own - scores.begin()) + 1;
}

LetterRushLeague LetterRushManager::CurrentLeague() const {
    const int league = QXPrefs::GetInt(leagueKey);
    const bool isKnown = league >= 0 && league <= static_cast<int>(LetterRushLeague::diamond);
    return isKnown ? LetterRushLeague(league) : LetterRushLeague::copper;
}

bool LetterRushManager::IsInEngagementPhase() const { return IsEnabled() && QXPrefs::GetInt(isGatheringKey, 1) == 1; }
int LetterRushManager::EngagementPhaseProgress() const { return QXPrefs::GetInt(gatheredKey); }
bool LetterRushManager::HasLeaderboard() const { return IsEnabled() && !CachedLeaderboardId().empty(); }

// ---- letters

void LetterRushManager::OnGameStart() {
    lettersInProgress = 0;
    doesLevelCount = IsEnabled() && DoesChosenLevelCount();
}

void LetterRushManager::OnWordMatched(const Notification& note) {
    if (doesLevelCount) lettersInProgress += static_cast<int>(note.Get<std::string_view>().size());
}

Collected LetterRushManager::Letters() const {
    constexpr Color asDrawn;
    return {
        .sign = "leagueSign", .picture = "letterTileGold", .colors = {asDrawn, asDrawn}, .amount = lettersInProgress};
}

void LetterRushManager::Join(LevelStart& start) const { start.countsLetters = IsEnabled() && DoesChosenLevelCount(); }

void LetterRushManager::DescribePlay(PlayedLevel& play) const {
    if (doesLevelCount) play.collected.push_back(Letters());
}

std::vector<Collected> LetterRushManager::Stake() const {
    return doesLevelCount && lettersInProgress > 0 ? std::vector{Letters()} : std::vector<Collected>{};
}

void LetterRushManager::TakeLetters(int letters) {
    if (!IsEnabled()) return;
    if (!IsInEngagementPhase()) {
        QXPrefs::SetInt(lettersKey, QXPrefs::GetInt(lettersKey) + letters);
        CountPostLevelLeaderboard();
        ReportLetters(letters);
        // The game may be open for days.
        if (HasLeaderboard() && QXPrefs::GetString(leaderboardPeriodKey) != data.Id()) CheckForRewards();
        return;
    }
    QXPrefs::SetInt(gatheredKey, EngagementPhaseProgress() + letters);
    const bool isEnough = EngagementPhaseProgress() >= data.NumLettersForEngagement;
    if (isEnough && StatsManager::Instance()->NumOfLevelsCompleted() >= levelsForSeat) WinSeat();
}

void LetterRushManager::WinSeat() {
    const std::string seatChest = Owed::NewId("letter rush seat");
    const std::string text =
        Text("letterRushChest.engagement.subtitle|", EngagementPhaseProgress(), "\nletterRushChest.engagement.text");
    RewardChestManager::Win(seatChest,
                            {.title = "letterRushEngagementInterstitial.title",
                             .text = text,
                             .chest = {data.EngagementChest},
                             .chestMaterial = ChestType::letterRushEngagementChest},
                            [&seatChest] {
                                QXPrefs::SetInt(isGatheringKey, 0);
                                QXPrefs::SetString(seatChestKey, seatChest);
                            });
    StatsManager::Instance()->SetLastParticipatedEvent(nameOfEvent);
    ReportProgression("engaged", 0, 0, ToEconomyChange(data.EngagementChest));
    GetLeaderboardId({});
    CheckShowLetterRush();
}

void LetterRushManager::CheckShowLetterRush() {
    WindowsManager* windows = WindowsManager::Find();
    if (!windows) return;
    const auto show = [this] {
        ShowEngagementChestAfterGameWon();
        return ScreenStack::IsAnyOpen();
    };
    windows->AddStepAfterLevel(show, Urgency::Owed, "seat in the letter rush", chestAndWords);
}

void LetterRushManager::ShowEngagementChestAfterGameWon() {
    const std::string seatChest = QXPrefs::GetString(seatChestKey);
    if (seatChest.empty()) return;
    const auto explain = [] {
        QXPrefs::DeleteKey(seatChestKey);
        GUIManager::ShowGUI(GUI_LetterRushInterstitialDialog);
    };
    if (!RewardChestManager::Instance()->Show(seatChest, explain)) explain();
}

// Whoever isn't in a league yet joins one with his letters.
void LetterRushManager::ReportLetters(int letters) {
    if (UserId().empty()) return;
    GetLeaderboardId([this, letters](const std::optional<std::string>&) {
        Ask<std::string>(*this, IncrementEventLeaderboardProgress(UserId(), letters),
                         [this, letters](const std::optional<std::string>& answer) {
                             if (answer && letters > 0 && showLeaderboard) LookUpPlace();
                         });
    });
}

void LetterRushManager::CountPostLevelLeaderboard() {
    const int today = QXPrefs::GetInt(leaderboardsTodayKey);
    const int most = data.maxPostLevelLeaderboardsPerDay;
    showLeaderboard = data.postLevelLeaderboardEnabled && (most == 0 || today < most);
    if (showLeaderboard) QXPrefs::SetInt(leaderboardsTodayKey, today + 1);
}

// Who has passed somebody sees it before he goes on.
void LetterRushManager::LookUpPlace() {
    GetLeaderboardScores([this](const Scores& scores) {
        if (!scores || !WindowsManager::Find()) return;
        placeAfterLevel = OwnPlace(*scores);
        WindowsManager::Instance()->AddStepAfterLevel([this] { return ShowPlace(); }, Urgency::Standing,
                                                      "place in the league");
    });
}

bool LetterRushManager::ShowPlace() const {
    const bool isNew = placeAfterLevel > 0 && placeAfterLevel != QXPrefs::GetInt(previousPositionKey);
    return isNew && HasLeaderboard() && ConnectivityPollManager::HasInternet() &&
           GUIManager::ShowGUI(GUI_LetterRushLeaderboardDialog);
}

// ---- the league at the server

// An answer that comes after the end of the period, or of the player's seat, is for nobody.
void LetterRushManager::GetLeaderboardId(std::function<void(std::optional<std::string>)> then) {
    if (!then) then = [](const auto&) {};
    const std::string known = CachedLeaderboardId();
    if (!known.empty() || UserId().empty()) return then(known.empty() ? std::nullopt : std::optional(known));
    Start(AskForLeaderboard(std::move(then)));
}

// From here on the server counts on the player's seat: it has to outlive a power cut, and so has the mark that the last
// place is told, or the next one would be taken for it. What the level brought is stored by the next frame.
Routine LetterRushManager::AskForLeaderboard(std::function<void(std::optional<std::string>)> then) {
    co_await NextFrame();
    if (!Preferences::SaveForGood()) {
        then({});
        co_return;
    }
    if (HasUntoldResult()) {
        TellServer([this, then](bool hasHeard) { hasHeard ? GetLeaderboardId(then) : then({}); });
        co_return;
    }
    const std::string league = Text(NameOf(CurrentLeague()), "LIVE");
    Ask<std::string>(*this, GetEventLeaderboardId(UserId(), league),
                     [this, then = std::move(then), period = data.Id()](std::optional<std::string> id) {
                         if (IsInEngagementPhase() || period != data.Id()) id.reset();
                         if (id) {
                             const Preferences::Transaction together;
                             QXPrefs::SetString(leaderboardKey, *id);
                             QXPrefs::SetString(leaderboardPeriodKey, period);
                         }
                         then(id);
                     });
}

void LetterRushManager::GetLeaderboardScores(std::function<void(const Scores&)> then) {
    GetLeaderboardId([this, then = std::move(then)](const std::optional<std::string>& id) {
        if (!id) return then({});
        Ask<std::vector<EventLeaderboardScore>>(*this, GetEventLeaderboardScores(*id), then);
    });
}

// ---- the end of a period

// Settings, map and the player's number at the server come in any order.
Routine LetterRushManager::CheckAtStart() {
    co_await Until([this] { return hasSeenMap && IsEnabled() && !UserId().empty(); });
    QueueResult();
    if (!IsInEngagementPhase()) GetLeaderboardId({});
    CheckForRewards();
}

void LetterRushManager::OnApplicationPause(bool isPaused) {
    if (!isPaused) CheckForRewards();
}

std::optional<LetterRushManager::Result> LetterRushManager::LastResult() const {
    const std::vector<std::string> parts = RemoteValues::Split(QXPrefs::GetString(resultKey));
    if (parts.size() != 3) return {};
    const auto rank = RemoteValues::Parse<int>(parts[0]);
    const auto league = FromName<LetterRushLeague>(parts[1]);
    if (!rank || !league) return {};
    return Result{*rank, *league, parts[2]};
}

// Until the server has heard that its last answer is known, it can only give it again.
void LetterRushManager::CheckForRewards(std::function<void(bool)> then) {
    const auto end = [then = std::move(then)](bool hasCome) {
        if (then) then(hasCome);
    };
    if (HasUntoldResult()) {
        TellServer();
        return end(false);
    }
    if (isChecking || !IsEnabled() || UserId().empty()) return end(false);
    isChecking = true;
    Ask<int>(*this, CheckForEventLeaderboardRewards(UserId()), [this, end](std::optional<int> rank) {
        isChecking = false;
        const auto last = LastResult();
        const bool isRepeated = last && (last->period == data.Id() || IsInEngagementPhase());
        if (rank == 0 && QXPrefs::GetString(leaderboardPeriodKey) != data.Id()) ForgetLeaderboard();
        if (!rank || *rank <= 0 || isRepeated) {
            if (rank && last && *rank == last->rank) TellServer();
            return end(false);
        }
        TakeRank(*rank);
        end(true);
    });
}

// All that a place brings is stored at once. The period names the chest, so that there is one.
void LetterRushManager::TakeRank(int rank) {
    const LetterRushLeague league = CurrentLeague();
    const Result result{rank, league, data.Id()};
    const std::vector<ChestPrizeData> prizes =
        rank <= data.MaxRankForPlacement ? data.GetChestForLeague(league, rank) : std::vector<ChestPrizeData>();
    ReportProgression("completed", rank, QXPrefs::GetInt(lettersKey), ToEconomyChange(prizes));
    {
        const Preferences::Transaction together;
        QXPrefs::SetString(resultKey, Text(rank, ",", NameOf(league), ",", result.period));
        QXPrefs::SetInt(isResultToldKey, 0);
        QXPrefs::SetInt(isResultShownKey, 0);
        QXPrefs::SetInt(leagueKey, static_cast<int>(data.LeagueAfter(league, rank)));
        QXPrefs::SetInt(isGatheringKey, 1);
        for (const char* number : {gatheredKey, lettersKey, previousPositionKey}) QXPrefs::SetInt(number, 0);
        ForgetLeaderboard();
        if (!prizes.empty()) {
            constexpr ChestType materials[] = {ChestType::gold, ChestType::silver, ChestType::bronze};
            RewardChestManager::Win(
                ChestOf(result), {.title = "letterRushChest.title",
                                  .text = Text("letterRushChest.text|", rank, "|letterRush.leagues.", NameOf(league)),
                                  .chest = {prizes},
                                  .chestMaterial = materials[std::min(rank, 3) - 1],
                                  .company = ChestFriend::League});
            StatsManager::Instance()->SetLastParticipatedEvent(nameOfEvent);
        }
    }
    TellServer();
    QueueResult();
}

bool LetterRushManager::HasUntoldResult() const { return LastResult() && QXPrefs::GetInt(isResultToldKey) == 0; }

void LetterRushManager::TellServer(std::function<void(bool)> then) {
    if (!then) then = [](bool) {};
    if (UserId().empty() || !Preferences::SaveForGood()) return then(false);
    Ask<std::string>(*this, ResetEventLeaderboardLastPos(UserId()),
                     [then = std::move(then)](const std::optional<std::string>& answer) {
                         if (answer) QXPrefs::SetInt(isResultToldKey, 1);
                         then(answer.has_value());
                     });
}

// The chest first, where it is still closed.
void LetterRushManager::QueueResult() {
    WindowsManager* windows = WindowsManager::Find();
    if (!windows || !LastResult() || QXPrefs::GetInt(isResultShownKey) == 1) return;
    const auto show = [this] {
        const auto result = LastResult();
        if (!result || QXPrefs::GetInt(isResultShownKey) == 1) return false;
        return RewardChestManager::Instance()->Show(ChestOf(*result), [this] { ShowResult(); }) || ShowResult();
    };
    windows->AddStepAfterLevel(show, Urgency::Owed, "result of the letter rush", chestAndWords);
}

bool LetterRushManager::ShowResult() {
    QXPrefs::SetInt(isResultShownKey, 1);
    return GUIManager::ShowGUI(GUI_LetterRushResultDialog);
}

// ---- invitations

void LetterRushManager::ShowInterstitial() {
    if (!IsEnabled()) return;
    auto* dialog = GUIManager::ShowGUI<UILetterRushInterstitialDialog>(GUI_LetterRushInterstitialDialog);
    if (dialog) dialog->Show(true);
}

// Where there is no league to show, the player hears why.
bool LetterRushManager::LeadToLeague() {
    const auto say = [](std::string title, std::string text) {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = std::move(title), .textKey = std::move(text)});
        return false;
    };
    if (!NewInfoBar::KnowsLeaderboard()) {
        return say("letterRushEngagementInterstitial.title",
                   Fixed("letterRushUnlock.text", {Text(NewInfoBar::levelsForLeaderboard + 1)}));
    }
    if (!IsEnabled()) return say("letterRushLeaguesInterstitial.title", "letterRush.noLeague");
    if (IsInEngagementPhase()) {
        ShowInterstitial();
        return false;
    }
    return HasLeaderboard() || say("letterRushLeaguesInterstitial.title", "letterRush.waitingForLetters");
}

// Whoever plays on at once is asked after his level.
void LetterRushManager::LeaderboardShowing() {
    const auto ask = [] {
        return SocialManager::Name().empty() && GUIManager::ShowGUI(GUI_SetNameForLeaderboardDialog) != nullptr;
    };
    WindowsManager* windows = WindowsManager::Find();
    if (windows && SocialManager::Name().empty()) windows->AddStepAfterLevel(ask, Urgency::Decision, "name");
}

// Once a period, and again after certain hours. Several that have passed count as one.
bool LetterRushManager::IsTimeToInvite() const {
    constexpr int firstLevel = 5;
    if (!IsEnabled() || StatsManager::NumOfLevelsCompleted() < firstLevel) return false;
    const std::string period = data.Id();
    const std::vector<int>& marks = data.WhenToShowInterstitial;
    const bool isFirst = wasInvited.Read(period) == 0;
    int next = nextInvitation.Read(period), passed = -1;
    const int hours = isFirst ? 0 : HoursSince1970() - hourOfFirstInvitation.Read(period);
    while (next < std::ssize(marks) && !TutorialManager::IsLevelWithTutorial() &&
           hours > marks[static_cast<std::size_t>(next)]) {
        passed = marks[static_cast<std::size_t>(next++)];
    }
    if (!isFirst && passed < 0) return false;
    {
        const Preferences::Transaction together;
        wasInvited.Write(period, 1);
        nextInvitation.Write(period, next);
        if (isFirst) hourOfFirstInvitation.Write(period, HoursSince1970());
    }
    const auto left = std::chrono::seconds(data.duration) - std::chrono::hours(std::max(0, passed));
    Analytics::Get().SendEvent("lte_interstitial", {{"lte_name", std::string("letter rush")},
                                                    {"lte_time_period", static_cast<int>(left.count())}});
    return true;
}

std::vector<Reminder> LetterRushManager::Remind() const {
    constexpr std::chrono::hours before(4);
    if (!IsEnabled() || IsInEngagementPhase()) return {};
    return {{.when = data.Period().end - before,
             .text = Localization::Get("letterRush.notification.endsoon"),
             .isDeadline = true}};
}

std::optional<RunningEvent> LetterRushManager::Running() const {
    if (!IsEnabled()) return {};
    const TimeWindow period = data.Period();
    return RunningEvent{"letter rush", data.Id(), period.start, period.end};
}

void LetterRushManager::ReportProgression(std::string_view type, int rank, int letters,
                                          const EconomyChange& change) const {
    const TimeWindow period = data.Period();
    const auto seconds = [](Moment moment) { return static_cast<double>(moment.time_since_epoch().count()); };
    Analytics::Get().SendEvent("letter_rush_progression",
                               {{"letter_rush_league", static_cast<int>(CurrentLeague())},
                                {"letter_rush_rank", rank},
                                {"letter_rush_tiles", letters},
                                {"letter_rush_id", data.Id()},
                                {"letter_rush_start_time", seconds(period.start)},
                                {"letter_rush_end_time", seconds(period.end)},
                                {"letter_rush_progression_type", std::string(type)}},
                               change);
}
