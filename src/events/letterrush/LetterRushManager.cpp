/*
 * Runs the event for the player, from the first letters to the chest at the end of a period.
 * Letters counted during a level arrive in TakeLetters: without a seat they are gathered until
 * WinSeat, with one they go to the league. CheckForRewards asks about an ended period, and
 * TakeRank then stores the prizes, gives up the seat and carries late letters over to the next.
 * What the player has yet to see is kept in preferences and queued as steps after a level, so it
 * can be queued again after a restart.
 */
#include "events/letterrush/LetterRushManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "events/LevelsThatCount.h"
#include "events/letterrush/UILetterRushInterstitialDialog.h"
#include "map/MapViewManager.h"
#include "map/menu/NewInfoBar.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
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
constexpr const char* gatheredKey = "LetterRushEngagementPhaseProgress";
constexpr const char* lettersKey = "LetterRushLeaderboardCampaignScore";  // since the seat was won
constexpr const char* lateLettersKey = "LetterRushLettersAfterEnd";       // of the league whose place isn't known yet
constexpr const char* isResultShownKey = "LetterRushResultShown";
constexpr const char* leaderboardsTodayKey = "LetterRushInterstitials";  // after levels

std::string ChestOf(const LeagueSeat::Result& result) { return "letter rush " + result.period; }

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
            .greet = IfThere(&LetterRushManager::Greet),
            .remind = IfThere(&LetterRushManager::Remind),
            .running = IfThere(&LetterRushManager::Running),
            .levelMark = [] { return Find() && Find()->IsEnabled() ? Image("leagueSign") : Image(); },
            .leadToLeague = IfThere(&LetterRushManager::LeadToLeague)};
}

void LetterRushManager::OnBegin() {
    // Where the parse throws, nothing below it runs and the old data stays.
    RemoteValues::AddReader(SettingsTurn::LetterRush, *this, [this] {
        data = LetterRushData::ParseFromDynamicData();
        if (MapViewManager* map = MapViewManager::Find()) map->ShowChanges();
        // The queue of steps does not outlast the game, but the key does. A seat chest that was
        // not yet seen is queued again here.
        if (!QXPrefs::GetString(seatChestKey).empty()) CheckShowLetterRush();
    });
    NotificationCenter::AddListener({this, &LetterRushManager::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &LetterRushManager::OnWordMatched}, NotificationType::WordMatched);
    NotificationCenter::AddListener({this, &LetterRushManager::OnViewingMap}, NotificationType::ViewingMap);
    NotificationCenter::AddListener({this, &LetterRushManager::LeaderboardShowing},
                                    NotificationType::ClosedLetterRushInterstitial);
    Start(CheckAtStart());
}

bool LetterRushManager::IsInEngagementPhase() const { return IsEnabled() && !seat.IsTaken(); }
int LetterRushManager::EngagementPhaseProgress() const { return QXPrefs::GetInt(gatheredKey); }

// ---- letters

void LetterRushManager::OnGameStart() {
    lettersInProgress = 0;
    // Decided once for the whole level, so settings that arrive in the middle of it do not change
    // whether its letters count.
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

// Asked afresh, because doesLevelCount still speaks of the level before until the game starts.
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
        // Must come before the progress is sent, as the callback reads showLeaderboard.
        CountPostLevelLeaderboard();
        // The place is looked up only in the callback, after the progress was sent, so that the
        // scores can contain these letters.
        seat.IncrementProgress(letters, [this, letters] {
            if (letters > 0 && showLeaderboard) LookUpPlace();
        });
        // The game may be open for days, or offline. Letters that come after the end count for the next seat.
        const bool isLate = seat.HasLeaderboard() && !seat.IsOfRunningPeriod();
        // After the end, levels with 12 and 9 letters add up to 21, which TakeRank moves to the
        // next seat. A level in time sets the number back to 0.
        QXPrefs::SetInt(lateLettersKey, isLate ? QXPrefs::GetInt(lateLettersKey) + letters : 0);
        // Only after the late letters are stored, since TakeRank reads them.
        if (isLate) CheckForRewards();
        return;
    }
    QXPrefs::SetInt(gatheredKey, EngagementPhaseProgress() + letters);
    const bool isEnough = EngagementPhaseProgress() >= data.NumLettersForEngagement;
    // Letters gathered before the eighth level are kept. If they are already enough, the first
    // call after that level wins the seat.
    if (isEnough && StatsManager::Instance()->NumOfLevelsCompleted() >= levelsForSeat) WinSeat();
}

void LetterRushManager::WinSeat() {
    const std::string seatChest = Owed::NewId("letter rush seat");
    const std::string text =
        Text("letterRushChest.engagement.subtitle|", EngagementPhaseProgress(), "\nletterRushChest.engagement.text");
    // Chest, seat and key belong together: the key must name the chest that is won here. The
    // callback holds local variables by reference, so it must have run before Win returns.
    RewardChestManager::Win(seatChest,
                            {.title = "letterRushEngagementInterstitial.title",
                             .text = text,
                             .chest = {data.EngagementChest},
                             .chestMaterial = ChestType::letterRushEngagementChest},
                            [&] {
                                seat.Take();
                                QXPrefs::SetString(seatChestKey, seatChest);
                            });
    StatsManager::Instance()->SetLastParticipatedEvent(nameOfEvent);
    ReportProgression("engaged", 0, 0, ToEconomyChange(data.EngagementChest));
    // If this answer is lost, CheckAtStart and LeadToLeague ask again.
    seat.GetLeaderboardId();
    CheckShowLetterRush();
}

void LetterRushManager::CheckShowLetterRush() {
    WindowsManager* windows = WindowsManager::Find();
    // Nothing is lost without the windows, as the stored key brings the step back later.
    if (!windows) return;
    // The step has to say whether it has put something on the screen, which the method it calls
    // does not report.
    const auto show = [this] {
        ShowEngagementChestAfterGameWon();
        return ScreenStack::IsAnyOpen();
    };
    windows->AddStepAfterLevel(show, Urgency::Owed, "seat in the letter rush", chestAndWords);
}

void LetterRushManager::ShowEngagementChestAfterGameWon() {
    const std::string seatChest = QXPrefs::GetString(seatChestKey);
    // The step may have been queued more than once; after the first showing the key is gone.
    if (seatChest.empty()) return;
    // The key is deleted only when the chest is done with. If the game ends before that, both
    // chest and explanation are still due.
    const auto explain = [this] {
        QXPrefs::DeleteKey(seatChestKey);
        if (IsEnabled()) GUIManager::ShowGUI(GUI_LetterRushInterstitialDialog);
    };
    // Where there is no chest to show, the explanation follows at once.
    if (!RewardChestManager::Instance()->Show(seatChest, explain)) explain();
}

void LetterRushManager::CountPostLevelLeaderboard() {
    const int today = QXPrefs::GetInt(leaderboardsTodayKey);
    const int most = data.maxPostLevelLeaderboardsPerDay;
    // With a limit of 3, the counts 0, 1 and 2 let a leaderboard through and 3 does not.
    showLeaderboard = data.postLevelLeaderboardEnabled && (most == 0 || today < most);
    // Counted when the letters come in, before it is known whether the place has changed. Greet
    // sets the number back on a new day.
    if (showLeaderboard) QXPrefs::SetInt(leaderboardsTodayKey, today + 1);
}

// Who has passed somebody sees it before he goes on.
void LetterRushManager::LookUpPlace() {
    seat.GetLeaderboardScores([this](const LeagueSeat::Scores& scores) {
        // The answer may come when there are no windows to queue in.
        if (!scores || !WindowsManager::Find()) return;
        placeAfterLevel = LeagueSeat::OwnPlace(*scores);
        // The step reads placeAfterLevel only when its turn comes, so the latest answer counts.
        WindowsManager::Instance()->AddStepAfterLevel([this] { return ShowPlace(); }, Urgency::Standing,
                                                      "place in the league");
    });
}

bool LetterRushManager::ShowPlace() const {
    // With a stored 9, place 7 is news. The leaderboard stores 7 when it is built, so the same
    // place does not open it again. Place 0 means that the player is not in the list.
    const bool isNew = placeAfterLevel > 0 && placeAfterLevel != QXPrefs::GetInt(previousPositionKey);
    // Opening the dialog stands last, so it happens only if all the conditions hold.
    return isNew && IsEnabled() && seat.HasLeaderboard() && ConnectivityPollManager::HasInternet() &&
           GUIManager::ShowGUI(GUI_LetterRushLeaderboardDialog);
}

// ---- the end of a period

// Settings, map and the player's number at the server come in any order.
Routine LetterRushManager::CheckAtStart() {
    co_await Until([this] { return hasSeenMap && IsEnabled() && !LeagueSeat::UserId().empty(); });
    // A result from an earlier session that was not shown comes back into the queue, before a
    // newer one is asked for.
    QueueResult();
    if (!IsInEngagementPhase()) seat.GetLeaderboardId();
    CheckForRewards();
}

void LetterRushManager::OnApplicationPause(bool isPaused) {
    // The period may have ended while the game was in the background.
    if (!isPaused) CheckForRewards();
}

void LetterRushManager::CheckForRewards(std::function<void(bool)> then) {
    // The rank is dealt with before the callback runs, so whoever waits for it finds the new
    // league and phase. A rank of 0 or less brings nothing.
    seat.CheckForRewards([this, then = std::move(then)](int rank) {
        if (rank > 0) TakeRank(rank);
        if (then) then(rank > 0);
    });
}

// All that a place brings is stored at once. The period names the chest, so that there is one.
void LetterRushManager::TakeRank(int rank) {
    // Read before the seat is left, because chest and text speak of the league in which the place
    // was reached.
    const LetterRushLeague league = seat.CurrentLeague();
    const std::vector<ChestPrizeData> prizes =
        rank <= data.MaxRankForPlacement ? data.GetChestForLeague(league, rank) : std::vector<ChestPrizeData>();
    // The letters are reported before the block below sets them to 0.
    ReportProgression("completed", rank, QXPrefs::GetInt(lettersKey), ToEconomyChange(prizes));
    {
        // It lasts to the end of the block, so that seat, numbers and chest are written together.
        // The server and the queue have their turn only after it.
        const Preferences::Transaction together;
        seat.Leave(rank);
        // Must come before the loop, which clears the late letters.
        QXPrefs::SetInt(gatheredKey, QXPrefs::GetInt(lateLettersKey));
        // With the previous position at 0 the first list of the new league shows no journey, and
        // with the last key at 0 QueueResult lets the new result through.
        for (const char* number : {lateLettersKey, lettersKey, previousPositionKey, isResultShownKey}) {
            QXPrefs::SetInt(number, 0);
        }
        if (!prizes.empty()) {
            constexpr ChestType materials[] = {ChestType::gold, ChestType::silver, ChestType::bronze};
            // The last result is used without a test, so this has to follow Leave. Ranks 1 and 2
            // give gold and silver; 3 and all below it give bronze, as rank 7 does with index 2.
            RewardChestManager::Win(ChestOf(*seat.LastResult()), {.title = "letterRushChest.title",
                                                                  .text = Text("letterRushChest.text|", rank,
                                                                               "|letterRush.leagues.", NameOf(league)),
                                                                  .chest = {prizes},
                                                                  .chestMaterial = materials[std::min(rank, 3) - 1],
                                                                  .company = ChestFriend::League});
            StatsManager::Instance()->SetLastParticipatedEvent(nameOfEvent);
        }
    }
    seat.TellServer();
    QueueResult();
    // Adding 0 changes no number but runs the test for a new seat on the letters carried over.
    if (EngagementPhaseProgress() > 0) TakeLetters(0);  // they may be enough
}

// The chest first, where it is still closed.
void LetterRushManager::QueueResult() {
    WindowsManager* windows = WindowsManager::Find();
    if (!windows || !seat.LastResult() || QXPrefs::GetInt(isResultShownKey) == 1) return;
    // Asked again when the step runs, because the result may have been queued twice and shown in
    // between.
    const auto show = [this] {
        const auto result = seat.LastResult();
        if (!result || QXPrefs::GetInt(isResultShownKey) == 1) return false;
        // If the chest opens, the result follows when it is done; if there is none to open, the
        // result comes at once.
        return RewardChestManager::Instance()->Show(ChestOf(*result), [this] { ShowResult(); }) || ShowResult();
    };
    windows->AddStepAfterLevel(show, Urgency::Owed, "result of the letter rush", chestAndWords);
}

bool LetterRushManager::ShowResult() {
    QXPrefs::SetInt(isResultShownKey, 1);
    return GUIManager::ShowGUI(GUI_LetterRushResultDialog);
}

// ---- invitations

void LetterRushManager::Greet(int daysUnplayed) {
    // Another start on the same day has 0 days and leaves the count alone.
    if (daysUnplayed > 0) QXPrefs::SetInt(leaderboardsTodayKey, 0);
    if (!IsEnabled() || !WindowsManager::Find()) return;
    GUIManager::ShowGUIQueue(GUI_LetterRushInterstitialDialog, FeatureScreens::LetterRushFeature, {},
                             {.isDue = UILetterRushInterstitialDialog::IsDue});
}

void LetterRushManager::ShowInterstitial() {
    if (!IsEnabled()) return;
    auto* dialog = GUIManager::ShowGUI<UILetterRushInterstitialDialog>(GUI_LetterRushInterstitialDialog);
    if (dialog) dialog->Show(true);
}

// Where there is no league to show, the player hears why.
bool LetterRushManager::LeadToLeague() {
    // Returns false so that each branch below can speak and refuse in one line.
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
    // Without a seat there is no list yet, so the player gets the interstitial instead.
    if (IsInEngagementPhase()) {
        ShowInterstitial();
        return false;
    }
    if (seat.HasLeaderboard()) return true;
    seat.GetLeaderboardId();  // the server's answer may have been lost: the next touch finds it
    return say("letterRushLeaguesInterstitial.title", "letterRush.waitingForLetters");
}

// Whoever plays on at once is asked after his level.
void LetterRushManager::LeaderboardShowing() {
    // The name is tested again when the step runs, as it may have been set since.
    const auto ask = [] {
        return SocialManager::Name().empty() && GUIManager::ShowGUI(GUI_SetNameForLeaderboardDialog) != nullptr;
    };
    WindowsManager* windows = WindowsManager::Find();
    if (windows && SocialManager::Name().empty()) windows->AddStepAfterLevel(ask, Urgency::Decision, "name");
}

std::vector<Reminder> LetterRushManager::Remind() const {
    constexpr std::chrono::hours before(4);
    // Without a seat the player has no place to defend, so no reminder is made.
    if (!IsEnabled() || IsInEngagementPhase()) return {};
    // A period of 84 hours gives the reminder 80 hours after its start.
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
    // Passes on the plain count of Moment's own unit, so another unit there would change the
    // numbers in the event.
    const auto seconds = [](Moment moment) { return static_cast<double>(moment.time_since_epoch().count()); };
    Analytics::Get().SendEvent("letter_rush_progression",
                               {{"letter_rush_league", static_cast<int>(seat.CurrentLeague())},
                                {"letter_rush_rank", rank},
                                {"letter_rush_tiles", letters},
                                {"letter_rush_id", data.Id()},
                                {"letter_rush_start_time", seconds(period.start)},
                                {"letter_rush_end_time", seconds(period.end)},
                                {"letter_rush_progression_type", std::string(type)}},
                               change);
}
