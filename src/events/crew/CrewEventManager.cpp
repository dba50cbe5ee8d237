#include "events/crew/CrewEventManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "events/LevelsThatCount.h"
#include "play/board/LevelView.h"
#include "play/chests/RewardChestManager.h"
#include "play/videos/RewardedVideo.h"
#include "player/stats/StatsManager.h"
#include "ui/effects/FXUtils.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

static const Registered<CrewEventManager> registered("CrewEventManager");

namespace {

using SRResources::CanvasScreens::GUI_CrewLeaderboardDialog;

constexpr PeriodKey tilesWin("CrewEventTiles_{P}");
constexpr PeriodKey badgesWin("CrewEventBadgets_{P}");
constexpr PeriodKey lastCountValue("CrewEventSliderLastValue_{P}");

const PeriodKey& GivenKey(CrewEventManager::Chest chest) {
    static constexpr PeriodKey keys[] = {PeriodKey("CrewEventReward1_{P}"), PeriodKey("CrewEventReward2_{P}"),
                                         PeriodKey("CrewEventReward3_{P}"), PeriodKey("CrewEventBadge_{P}")};
    return keys[static_cast<std::size_t>(chest)];
}

}  // namespace

Feature CrewEventManager::AsFeature() {
    return {.name = "crew",
            .join =
                [](LevelStart& start) {
                    const CrewEventManager* crew = Find();
                    if (!crew || !crew->DoesLevelCount()) return;
                    const TileColors theme = ColorsOf(crew->Theme());
                    start.crewLettersAtOnce = crew->data->simultanous_letters;
                    start.crewColors = theme.colors;
                },
            .describe =
                [](PlayedLevel& play) {
                    const CrewEventManager* crew = Find();
                    if (!crew || !crew->DoesLevelCount()) return;
                    play.collected.push_back(crew->Letters(play.result.statistics.crewEventLettersEarned));
                },
            .settle = Settle,
            .stake = Stake,
            .sign = Sign,
            .open =
                [] {
                    const CrewEventManager* crew = Find();
                    if (crew && crew->Is_active()) GUIManager::ShowGUI(GUI_CrewLeaderboardDialog);
                },
            .remind = Remind,
            .report = ReportState};
}

void CrewEventManager::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::CrewEvent, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &CrewEventManager::UpdateBots}, NotificationType::ViewingMap);
    NotificationCenter::AddListener({this, &CrewEventManager::DressPieces}, NotificationType::GameStart);
}

void CrewEventManager::ParseFromDynamicData() {
    data.reset();
    if (RemoteValues::Get<bool>("Crew Event", "enabled")) data = CrewEventData::ParseFromDynamicData();
}

bool CrewEventManager::Is_active() const {
    const StatsManager* stats = StatsManager::Find();
    if (!data || !stats || stats->NumOfLevelsCompleted() < data->min_level) return false;
    const Moment now = NowOnTheWall();
    return data->Iteration(now).isOn && data->getCurrentEvent(now).window.start < now;
}

bool CrewEventManager::DoesLevelCount() const { return Is_active() && DoesChosenLevelCount(); }

std::string CrewEventManager::Period() const { return Text(Window().number); }

std::string CrewEventManager::getEventTitle() const {
    return Localization::Get(Text("crewEvent.eventtitles.letters.", NameOf(Theme())));
}

std::string CrewEventManager::getCollectableName() const {
    return Localization::Get(Text("crewEvent.collectables.letters.", NameOf(Theme())));
}

// ---- letters

std::vector<CrewEventBot> CrewEventManager::CurrentBots() { return bots.CurrentBots(*data, Period()); }
int CrewEventManager::TotalTilesWin() const { return tilesWin.Read(Period()); }
int CrewEventManager::TotalBadgesWin() const { return badgesWin.Read(Period()); }
int CrewEventManager::getTotalLetterScore() { return TotalTilesWin() + bots.LettersOfAll(*data, Period()); }

int CrewEventManager::TakeLastCount() {
    const int before = lastCountValue.Read(Period());
    lastCountValue.Write(Period(), getTotalLetterScore());
    return before;
}

void CrewEventManager::Settle(const PlayedLevel& play) {
    const CrewEventManager* crew = Find();
    if (!crew || !play.result.won || !crew->Is_active() || !DidLevelCount(play)) return;
    tilesWin.Write(crew->Period(), crew->TotalTilesWin() + play.result.statistics.crewEventLettersEarned);
}

// A letter of the crew breaks into what suits its theme.
void CrewEventManager::DressPieces() {
    const FXUtils* effects = FXUtils::Find();
    Object* pieces = effects ? effects->Host().FindChild("crewPieces") : nullptr;
    if (pieces && Is_active()) pieces->Get<ParticleSystem>()->image = ColorsOf(Theme()).pieces;
}

Collected CrewEventManager::Letters(int amount) const {
    return {.picture = "letterTileTinted", .colors = ColorsOf(Theme()).colors, .amount = amount};
}

std::vector<Collected> CrewEventManager::Stake() {
    const CrewEventManager* crew = Find();
    const LevelView* view = LevelView::Current();
    if (!crew || !view || !view->Level() || !crew->DoesLevelCount()) return {};
    const int letters = view->Level()->progress.statistics.crewEventLettersEarned;
    return letters > 0 ? std::vector{crew->Letters(letters)} : std::vector<Collected>{};
}

void CrewEventManager::UpdateBots() {
    if (!Is_active()) return;
    const Preferences::Transaction together;
    const int badges = bots.updateBots(*data, Period(), TotalTilesWin(), NowOnTheWall());
    if (badges == 0) return;
    badgesWin.Write(Period(), TotalBadgesWin() + badges);
    for (int i = 0; i < badges; ++i) Report("grant_badge");
}

CrewEventBot CrewEventManager::GiveBadge(int botId) { return bots.GiveBadge(*data, Period(), botId, NowOnTheWall()); }

// ---- chests

bool CrewEventManager::IsGiven(Chest chest) const { return GivenKey(chest).Read(Period()) == 1; }

std::optional<CrewEventManager::Chest> CrewEventManager::pending_gift() {
    const int letters = getTotalLetterScore();
    const std::size_t count = std::min(data->milestones.size(), data->chests.size());
    for (std::size_t i = 0; i < count; ++i) {
        const auto chest = static_cast<Chest>(i);
        if (!IsGiven(chest) && letters > data->milestones[i]) return chest;
    }
    if (!IsGiven(Chest::Badges) && TotalBadgesWin() > data->max_badges) return Chest::Badges;
    return {};
}

void CrewEventManager::CollectChest(Chest chest) {
    constexpr ChestType materials[] = {ChestType::bronze, ChestType::silver, ChestType::gold, ChestType::silver};
    const auto number = static_cast<std::size_t>(chest);
    const bool isForBadges = chest == Chest::Badges;
    const std::vector<ChestPrizeData>& prizes = isForBadges ? data->badgeChest : data->chests[number];
    const std::string words = Text("crewEvent.subpopup.", isForBadges ? "badgeschest" : "milestonereward");
    const std::string id = Text("crew ", Period(), " chest ", number + 1);
    const bool isNew = RewardChestManager::Win(id,
                                               {.title = Localization::Get(words + ".title", true),
                                                .text = Localization::Get(words + ".description", true),
                                                .chest = {prizes},
                                                .chestMaterial = materials[number]},
                                               [&] { GivenKey(chest).Write(Period(), 1); });
    if (!isNew) return;
    AnalyticsProperties about = {{"reward_type", std::string(isForBadges ? "badge" : "milestone")}};
    if (!isForBadges) about.emplace_back("milestone_number", static_cast<int>(number) + 1);
    Report("reward_collected", std::move(about), ToEconomyChange(prizes));
    if (RewardChestManager* chests = RewardChestManager::Find()) chests->Show(id);
}

// ---- on the map, and away from it

std::optional<MapSign> CrewEventManager::Sign() {
    CrewEventManager* crew = Find();
    if (!crew || !crew->Is_active()) return {};
    return MapSign{.picture = "crewSign",
                   .until = NowUtc() + std::chrono::seconds(crew->Window().SecondsLeft(NowOnTheWall())),
                   .isToCollect = crew->pending_gift().has_value(),
                   .side = MapSide::Ends};
}

// Of this crew as long as its moment is ahead, otherwise of the next one.
std::vector<Reminder> CrewEventManager::Remind() {
    const CrewEventManager* crew = Find();
    if (!crew || !crew->Is_active()) return {};
    const CrewEventData& data = *crew->data;
    const Moment now = NowOnTheWall();
    const TimeWindow window = crew->Window();
    std::vector<Reminder> all;
    const auto add = [&](Moment when, const std::string& key, bool isDeadline = false) {
        const bool isOfNext = when <= now || when >= window.end;
        if (when <= now) when += data.duration;
        const CrewEventData::CalendarEvent event = isOfNext ? data.getNextEvent(now) : data.getCurrentEvent(now);
        const std::string letters =
            Localization::Get(Text("crewEvent.collectables.letters.", NameOf(event.Letter_variation)));
        all.push_back({.when = when - Clock::LocalOffset(),
                       .text = Localization::Get("crewEvent.notifications." + key + ".description"),
                       .title = Format(Localization::Get("crewEvent.notifications." + key + ".title"), {letters}),
                       .isDeadline = isDeadline});
    };
    add(window.end, Text("eventstart", 1 + Random::Below(3)));
    add(window.end - data.duration / 2, Text("eventmiddle", 1 + Random::Below(3)));
    add(window.end - std::chrono::days(1), "eventend", true);
    return all;
}

void CrewEventManager::ReportState(AnalyticsProperties& player) {
    CrewEventManager* crew = Find();
    if (!crew || !crew->Is_active()) return;
    player.emplace_back("badge_balance", crew->TotalBadgesWin());
    player.emplace_back("collectable_balance", crew->getTotalLetterScore());
    player.emplace_back("active_crew_event_id", Text(NameOf(crew->Theme()), "_", crew->Period()));
}

void CrewEventManager::Report(std::string_view action, AnalyticsProperties more, const EconomyChange& change) const {
    AnalyticsProperties properties = {{"action", std::string(action)},
                                      {"event_id", std::string(NameOf(Theme()))},
                                      {"id", static_cast<int>(Window().number)}};
    properties.insert(properties.end(), more.begin(), more.end());
    Analytics::Get().SendEvent("crew_event", properties, change);
}
