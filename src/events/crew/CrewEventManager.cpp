/*
 * Runs the crew event for the player: it lays letters on the boards, adds up what he and his mates
 * collect and hands out the chests. The remote settings fill data, which is empty while the event
 * is off; Is_active checks that first. The counters are kept under the number of the iteration,
 * and so a new crew begins at zero. UpdateBots moves the mates on when the map is viewed. Chests
 * are found by NextChestOf and booked by WinChest, for the present crew and for one that has left.
 */
#include "events/crew/CrewEventManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/particles/ParticleSystem.h"
#include "events/LevelsThatCount.h"
#include "events/crew/CrewHeadStart.h"
#include "play/board/LevelView.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/inventory/Offer.h"
#include "player/stats/StatsManager.h"
#include "ui/effects/FXUtils.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(CrewEventManager);

namespace {

using namespace SRResources::CanvasScreens;

constexpr PeriodKey tilesWin("CrewEventTiles_{P}");
constexpr PeriodKey badgesWin("CrewEventBadgets_{P}");
constexpr PeriodKey lastCountValue("CrewEventSliderLastValue_{P}");
constexpr PeriodKey wasInvited("CrewEventFirstTimeEvent_{P}");
constexpr const char* lastCrewKey = "CrewEventLast";  // whose chests are still to be won
constexpr const char* hasMetKey = "HasMetCrews";      // has seen a ship: before, nobody speaks of crews
constexpr const char* knowsBonusKey = "KnowsLettersForFirstTry";
constexpr PeriodKey knowsMedals("CrewEventFirstBadgeTimeEvent_{P}");
constexpr const char* hasBonusKey = "CrewEventplayingGame";  // until the level is decided, also by a later run

// The value of Chest is the index, so the keys must stand in its order: the three milestones, then
// the medals.
const PeriodKey& GivenKey(CrewEventManager::Chest chest) {
    static constexpr PeriodKey keys[] = {PeriodKey("CrewEventReward1_{P}"), PeriodKey("CrewEventReward2_{P}"),
                                         PeriodKey("CrewEventReward3_{P}"), PeriodKey("CrewEventBadge_{P}")};
    return keys[static_cast<std::size_t>(chest)];
}

}  // namespace

Feature CrewEventManager::AsFeature() {
    return {.name = "crew",
            .join = IfThere(&CrewEventManager::Join),
            .describe = IfThere(&CrewEventManager::DescribePlay),
            .gain = IfThere(&CrewEventManager::Gain),
            .earn = IfThere(&CrewEventManager::Earn),
            .settle =
                [](const PlayedLevel& play) {
                    // While the mark stands, OnPlayerStartedPlaying gives no bonus; deleting it
                    // once a counting level is settled opens the way for the next first try.
                    if (DidLevelCount(play)) QXPrefs::DeleteKey(hasBonusKey);
                },
            .stake = IfThere(&CrewEventManager::Stake),
            .sign = IfThere(&CrewEventManager::Sign),
            .open = IfThere(&CrewEventManager::Open),
            .greet = IfThere(&CrewEventManager::SayGoodbye),
            .remind = IfThere(&CrewEventManager::Remind),
            .report = IfThere(&CrewEventManager::ReportState)};
}

void CrewEventManager::Join(LevelStart& start) const {
    if (!DoesLevelCount()) return;
    // Stays unset in a level that doesn't count; DescribePlay tells by the 0 that no letters were
    // laid.
    start.crewLettersAtOnce = data->simultanous_letters;
    start.crewColors = ColorsOf(Theme()).colors;
}

// A crew that came while the level ran has no letters there.
void CrewEventManager::DescribePlay(PlayedLevel& play) const {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!DoesLevelCount() || !level || level->start.crewLettersAtOnce == 0) return;
    const int letters = play.result.statistics.crewEventLettersEarned;
    play.collected.push_back(Letters(letters));
    play.reports.emplace_back("crew_collectables_collected", letters);
    play.reports.emplace_back("crew_first_attempt_bonus_collectables",
                              play.lossesBefore > 0 ? 0 : data->first_attempt_bonus_letters);
}

// Also by the sign on the map, before any invitation had its turn.
void CrewEventManager::Open() {
    if (!Is_active()) return;
    // From here on DoesLevelCount lets letters onto the boards.
    QXPrefs::SetInt(hasMetKey, 1);
    GUIManager::ShowGUI(GUI_CrewLeaderboardDialog);
}

void CrewEventManager::OnBegin() {
    using enum NotificationType;
    RemoteValues::AddReader(SettingsTurn::CrewEvent, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &CrewEventManager::OnViewingMap}, ViewingMap);
    NotificationCenter::AddListener({this, &CrewEventManager::DressPieces}, GameStart);
    NotificationCenter::AddListener({this, &CrewEventManager::OnPlayerStartedPlaying}, PlayerStartedPlaying);
}

// Moves from the old settings to the new in a fixed order. The new ones are read into a local
// first, so an exception leaves the present crew as it was; then the old crew's chests are won
// while data still holds its milestones and prizes; only then is data replaced.
void CrewEventManager::ParseFromDynamicData() {
    const bool isOn = RemoteValues::Get<bool>("Crew Event", "enabled");
    if (!isOn && !data) LeaveCrewOfEarlierRun();
    std::optional<CrewEventData> read;
    if (isOn) read = CrewEventData::ParseFromDynamicData();
    // The same number before and after means that the crew goes on, and no chest is opened early.
    // Switched off or renumbered, it counts as gone.
    const bool staysAboard = read && data && read->Iteration(NowOnTheWall()).number == Window().number;
    if (Is_active() && !staysAboard) WinChestsOf(Period());
    data = std::move(read);
    // Drops the crew in memory, which is read again when needed; the callback goes with it and
    // must be set anew.
    bots = {};
    bots.OnNewCrew = [this] { Report("join"); };
    if (Is_active()) Invite();
}

void CrewEventManager::OnViewingMap() {
    if (!Is_active()) return;
    Invite();
    UpdateBots();
}

// Asked when its turn comes: another crew may have come by then.
void CrewEventManager::Invite() const {
    if (!IsInvitationDue() || !WindowsManager::Find()) return;
    GUIManager::ShowGUIQueue(GUI_CrewInfoDialog, FeatureScreens::CrewEventFeature, {},
                             {.isDue = IfThere(&CrewEventManager::IsInvitationDue)});
}

bool CrewEventManager::IsInvitationDue() const { return Is_active() && wasInvited.Read(Period()) == 0; }

// Marks this crew's invitation as seen and crews as met; the first keeps Invite quiet until the
// next iteration, the second lets levels count.
void CrewEventManager::SetInvited() {
    const Preferences::Transaction together;
    wasInvited.Write(Period(), 1);
    QXPrefs::SetInt(hasMetKey, 1);
}

void CrewEventManager::SetKnowsBonus() { QXPrefs::SetInt(knowsBonusKey, 1); }

// Asks for settings first, as the rest reads them. The period must be on and the event it shows
// must have begun, so a start date that lies ahead keeps the crew away.
bool CrewEventManager::Is_active() const {
    if (!data || StatsManager::NumOfLevelsCompleted() < data->min_level) return false;
    const Moment now = NowOnTheWall();
    return data->Iteration(now).isOn && data->getCurrentEvent(now).window.start < now;
}

bool CrewEventManager::DoesLevelCount() const {
    return Is_active() && QXPrefs::GetInt(hasMetKey) == 1 && DoesChosenLevelCount();
}

// The number alone tells crews apart; the same theme coming again has fresh counters.
std::string CrewEventManager::Period() const { return Text(Window().number); }

std::string CrewEventManager::getEventTitle() const {
    return Localization::Get(Text("crewEvent.eventtitles.letters.", NameOf(Theme())));
}

std::string CrewEventManager::getCollectableName() const {
    return Localization::Get(Text("crewEvent.collectables.letters.", NameOf(Theme())));
}

std::string CrewEventManager::Say(std::string_view text) const {
    return StringExtension::ArabicFix(Format(Localization::Get(text), {getCollectableName()}));
}

// ---- letters

std::vector<CrewEventBot> CrewEventManager::CurrentBots() { return bots.CurrentBots(*data, Period()); }

// Each keeps its own, whatever its place.
Image CrewEventManager::FaceOf(std::string_view crewMate) {
    const std::vector<CrewEventBot>& mates = bots.CurrentBots(*data, Period());
    // Found by place in the stored crew: the second mate has crewFace2. A name that isn't there
    // gives the number after the last.
    return Text("crewFace", 1 + (std::ranges::find(mates, crewMate, &CrewEventBot::name) - mates.begin()));
}

int CrewEventManager::TotalTilesWin() const { return tilesWin.Read(Period()); }
int CrewEventManager::TotalBadgesWin() const { return badgesWin.Read(Period()); }
void CrewEventManager::AddTiles(int letters) { tilesWin.Write(Period(), TotalTilesWin() + letters); }
void CrewEventManager::AddBadges(int medals) { badgesWin.Write(Period(), TotalBadgesWin() + medals); }
int CrewEventManager::getTotalLetterScore() { return TotalTilesWin() + bots.LettersOfAll(*data, Period()); }

// Gives the total of the previous call and stores the present one: after 120, a total of 150 gives
// back 120, and the call after that 150.
int CrewEventManager::TakeLastCount() {
    const int before = lastCountValue.Read(Period());
    lastCountValue.Write(Period(), getTotalLetterScore());
    return before;
}

int CrewEventManager::Gain(const PlayedLevel& play) const {
    return DoesLevelCount() ? play.result.statistics.crewEventLettersEarned : 0;
}

void CrewEventManager::Earn(int letters) {
    // Filed under the crew of this moment, even if the level began with an earlier one.
    if (letters > 0 && Is_active()) AddTiles(letters);
}

// A letter of the crew breaks into what suits its theme.
void CrewEventManager::DressPieces() {
    const FXUtils* effects = FXUtils::Find();
    Object* pieces = effects ? effects->Host().FindChild("crewPieces") : nullptr;
    if (pieces && Is_active()) pieces->Get<ParticleSystem>()->image = ColorsOf(Theme()).pieces;
}

Collected CrewEventManager::Letters(int amount) const {
    return {.sign = "crewSign", .picture = "letterTileTinted", .colors = ColorsOf(Theme()).colors, .amount = amount};
}

std::vector<Collected> CrewEventManager::Stake() const {
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level() || !IsFirstTry()) return {};
    const int letters = view->Level()->progress.statistics.crewEventLettersEarned;
    return letters > 0 ? std::vector{Letters(letters)} : std::vector<Collected>{};
}

// ---- letters for a first try

bool CrewEventManager::IsFirstTry() const {
    const LevelLauncher* launcher = LevelLauncher::Find();
    return DoesLevelCount() && StatsManager::Instance()->GetNumLostForLevel(launcher->CurrentLevelIndex()) == 0;
}

// As long as there is a chest to reach.
void CrewEventManager::OnPlayerStartedPlaying() {
    const LevelView* view = LevelView::Current();
    if (!view || !view->Level() || view->Level()->start.isEndless || QXPrefs::GetInt(hasBonusKey) == 1) return;
    // IsFirstTry has to be asked first: it is true only with an active crew, and the total needs
    // data.
    if (!IsFirstTry() || getTotalLetterScore() >= data->milestones.back()) return;
    // Saved before the letters are given, so that a later run which finds the mark starts no
    // second bonus.
    QXPrefs::SetInt(hasBonusKey, 1);
    QXPrefs::Save();
    // A routine still waiting from an earlier start would add its bonus to this level as well.
    Stop(bonus);
    bonus = Start(GiveBonus());
}

// A moment after the start, so that the player sees his counter light up.
Routine CrewEventManager::GiveBonus() {
    co_await Seconds(1);
    const LevelView* view = LevelView::Current();
    // The second may have ended the level, closed the view or taken the crew away, so all is asked
    // again.
    if (!view || !view->Level() || view->Level()->ending.HasBegun() || !Is_active()) co_return;
    // Added to the level's statistics and not to the crew's counter: the bonus is earned with the
    // level, and Stake shows it too.
    view->Level()->progress.statistics.crewEventLettersEarned += data->first_attempt_bonus_letters;
    const bool isNew = QXPrefs::GetInt(knowsBonusKey) == 0;
    CrewHeadStart::Begin(data->first_attempt_bonus_letters, isNew ? Say("crewEvent.inlevelReminder.description") : "");
    if (isNew) SetKnowsBonus();
}

// Whoever leaves a level this way has tried it.
void CrewEventManager::OnApplicationQuit() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (!level || level->start.isEndless || level->ending.Result() || !Is_active()) return;
    // The loss makes IsFirstTry false at the next start, so no first-try bonus follows then.
    StatsManager::Instance()->IncrementLostLevel(LevelLauncher::Instance()->CurrentLevelIndex());
}

// ---- medals

void CrewEventManager::UpdateBots() {
    // The mates' timers are reset by updateBots and their medals counted here; stored apart, a
    // medal could be lost between the two.
    const Preferences::Transaction together;
    // Only the player's own letters go in; with the total, the mates would grow by their own
    // letters.
    const std::vector<std::string> friends = bots.updateBots(*data, Period(), TotalTilesWin(), NowOnTheWall());
    if (friends.empty()) return;
    AddBadges(static_cast<int>(friends.size()));
    for (std::size_t i = 0; i < friends.size(); ++i) Report("grant_badge");
    if (!AreMedalsNew() || !WindowsManager::Find()) return;
    // Holds the crew by value and looks the manager up anew, since the dialog waits in a queue and
    // neither may be the same by then.
    const auto isDue = [crew = Period()] {  // the givers may have left by then
        return Find() && Find()->AreMedalsNew() && Find()->Period() == crew;
    };
    GUIManager::ShowGUIQueue(GUI_CrewRewardDialog, FeatureScreens::CrewEventFeature, {friends}, {.isDue = isDue});
}

bool CrewEventManager::AreMedalsNew() const { return Is_active() && knowsMedals.Read(Period()) == 0; }

void CrewEventManager::SetKnowsMedals() {
    knowsMedals.Write(Period(), 1);
    Report("badge_popup");
}

CrewEventBot CrewEventManager::GiveBadge(int botId) { return bots.GiveBadge(*data, Period(), botId, NowOnTheWall()); }

// ---- chests

bool CrewEventManager::IsGiven(Chest chest) const { return GivenKey(chest).Read(Period()) == 1; }
std::optional<CrewEventManager::Chest> CrewEventManager::pending_gift() { return NextChestOf(Period()); }

// Gives the lowest chest reached and not yet given, milestones before medals. With milestones 100,
// 300 and 600, 350 letters and the first chest given, it is the second. The crew is a parameter
// because a departed one is settled here too, against the present data.
std::optional<CrewEventManager::Chest> CrewEventManager::NextChestOf(const std::string& crew) {
    const auto isClosed = [&crew](Chest chest) { return GivenKey(chest).Read(crew) != 1; };
    const int letters = tilesWin.Read(crew) + bots.LettersOfAll(*data, crew);
    const std::size_t count = std::min(data->milestones.size(), data->chests.size());
    for (std::size_t i = 0; i < count; ++i) {
        const auto chest = static_cast<Chest>(i);
        if (isClosed(chest) && letters > data->milestones[i]) return chest;
    }
    if (isClosed(Chest::Badges) && badgesWin.Read(crew) > data->max_badges) return Chest::Badges;
    return {};
}

// What the player has reached with a crew that has left is his, though he didn't open it in time.
void CrewEventManager::SayGoodbye(int) {
    if (!Is_active()) return;
    const Preferences::Transaction together;
    // Defaults to the present crew, so the first time nothing is taken for left behind.
    const std::string crew = Period(), last = QXPrefs::GetString(lastCrewKey, crew);
    QXPrefs::SetString(lastCrewKey, crew);
    if (last != crew) WinChestsOf(last);
}

// It was called back while the game was closed.
void CrewEventManager::LeaveCrewOfEarlierRun() {
    const std::string crew = QXPrefs::GetString(lastCrewKey);
    if (crew.empty()) return;
    // Read although the event is off, because NextChestOf and WinChest need milestones and prizes.
    // If it throws, the key is still there for another start.
    data = CrewEventData::ParseFromDynamicData();
    const Preferences::Transaction together;
    QXPrefs::DeleteKey(lastCrewKey);
    WinChestsOf(crew);
    data.reset();
}

void CrewEventManager::WinChestsOf(const std::string& crew) {
    // Without letters from the player nothing is given, medals included; it also spares
    // NextChestOf from drawing mates for a crew he never helped.
    if (tilesWin.Read(crew) == 0) return;
    while (const auto chest = NextChestOf(crew)) {
        // A won chest is marked as given and NextChestOf moves on; an empty id means that none was
        // won, and the same chest would come up forever.
        if (WinChest(*chest, crew).empty()) break;
    }
}

void CrewEventManager::CollectChest(Chest chest) {
    const std::string id = WinChest(chest, Period());
    if (RewardChestManager* chests = RewardChestManager::Find()) chests->Show(id);
}

std::string CrewEventManager::WinChest(Chest chest, const std::string& crew) {
    constexpr ChestType materials[] = {ChestType::bronze, ChestType::silver, ChestType::gold, ChestType::silver};
    const auto number = static_cast<std::size_t>(chest);
    const bool isForBadges = chest == Chest::Badges;
    const std::vector<ChestPrizeData>& prizes = isForBadges ? data->badgeChest : data->chests[number];
    const std::string words = Text("crewEvent.subpopup.", isForBadges ? "badgeschest" : "milestonereward");
    // The third chest of crew 12 is "crew 12 chest 3", and the medals' chest counts as the fourth.
    const std::string id = Text("crew ", crew, " chest ", number + 1);
    const auto coat =
        isForBadges ? std::optional(ChestType::dailyChallengeReward) : std::nullopt;  // blue, as their ship
    // The callback writes the mark for the crew given, not for the present one. It captures by
    // reference, so it may run only during this call.
    const bool isNew = RewardChestManager::Win(id,
                                               {.title = words + ".title",
                                                .text = words + ".description",
                                                .chest = {prizes},
                                                .chestMaterial = materials[number],
                                                .coat = coat,
                                                .company = ChestFriend::Crew},
                                               [&] { GivenKey(chest).Write(crew, 1); });
    if (!isNew) return {};
    AnalyticsProperties about = {{"reward_type", std::string(isForBadges ? "badge" : "milestone")}};
    if (!isForBadges) about.emplace_back("milestone_number", static_cast<int>(number) + 1);
    Report("reward_collected", std::move(about), ToEconomyChange(prizes));
    return id;
}

// ---- on the map, and away from it

std::optional<MapSign> CrewEventManager::Sign() {
    if (!Is_active()) return {};
    return MapSign{.picture = "crewSign",
                   .until = NowUtc() + std::chrono::seconds(Window().SecondsLeftOnTheWall()),
                   .isToCollect = pending_gift().has_value(),
                   .side = MapSide::Ends};
}

// Of this crew as long as its moment is ahead, otherwise of the next one.
std::vector<Reminder> CrewEventManager::Remind() const {
    if (!Is_active()) return {};
    const Moment now = NowOnTheWall();
    const TimeWindow window = Window();
    std::vector<Reminder> all;
    const auto add = [&](Moment when, const std::string& words, bool isDeadline = false) {
        // With a duration of 7 days and 2 days left, the start lies 2 days ahead and names the
        // next crew; the middle, a day ago as 7 / 2 gives 3 days, moves 6 days ahead, also to the
        // next; the end comes in 1 day and names this one.
        const bool isOfNext = when <= now || when >= window.end;
        if (when <= now) when += data->duration;
        const CrewEventData::CalendarEvent event = isOfNext ? data->getNextEvent(now) : data->getCurrentEvent(now);
        const std::string letters =
            Localization::Get(Text("crewEvent.collectables.letters.", NameOf(event.Letter_variation)));
        all.push_back({.when = FromWall(when),
                       .text = Localization::Get("crewEvent.notifications." + words + ".description"),
                       .title = Format(Localization::Get("crewEvent.notifications." + words + ".title"), {letters}),
                       .isDeadline = isDeadline});
    };
    // One of three texts, numbered 1 to 3, is drawn each time.
    add(window.end, Text("eventstart", 1 + Random::Below(3)));
    add(window.end - data->duration / 2, Text("eventmiddle", 1 + Random::Below(3)));
    add(window.end - std::chrono::days(1), "eventend", true);
    return all;
}

void CrewEventManager::ReportState(AnalyticsProperties& player) {
    if (!Is_active()) return;
    player.emplace_back("badge_balance", TotalBadgesWin());
    player.emplace_back("collectable_balance", getTotalLetterScore());
    // Reads like winter_12: the theme and the iteration.
    player.emplace_back("active_crew_event_id", Text(NameOf(Theme()), "_", Period()));
}

void CrewEventManager::Report(std::string_view action, AnalyticsProperties more, const EconomyChange& change) const {
    AnalyticsProperties properties = {{"action", std::string(action)},
                                      {"event_id", std::string(NameOf(Theme()))},
                                      {"id", static_cast<int>(Window().number)}};
    properties.insert(properties.end(), more.begin(), more.end());
    Analytics::Get().SendEvent("crew_event", properties, change);
}
