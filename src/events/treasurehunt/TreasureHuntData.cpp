/*
 * Runs the treasure hunt from its remote settings to its last chest. OnBegin subscribes to the
 * settings and to the map; the settings fill window, Id and chests, and CheckForActivation then
 * gives the player his own end and sets his steps to zero. From then on Gain decides whether a
 * level counts, and Earn takes the step and wins a chest that is reached. Steps, end and the mark
 * for a finished hunt are all stored under Id, so they belong to one hunt only.
 */
#include "events/treasurehunt/TreasureHuntData.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "events/LevelsThatCount.h"
#include "map/MapViewManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/text/Localization.h"

REGISTER(TreasureHuntData);

namespace {

using namespace SRResources::CanvasScreens;

constexpr const char* group = "Treasure Hunt";
constexpr PeriodKey steps("{P}progress");
constexpr PeriodKey isOver("{P}");  // the gold chest is won

}  // namespace

Feature TreasureHuntData::AsFeature() {
    return {.name = "treasurehunt",
            .gain = IfThere(&TreasureHuntData::Gain),
            .earn = IfThere(&TreasureHuntData::Earn),
            .sign = IfThere(&TreasureHuntData::Sign),
            .open = [] { GUIManager::ShowGUI(GUI_TreasureHuntProgressDialog); },
            .running = IfThere(&TreasureHuntData::Running)};
}

std::optional<RunningEvent> TreasureHuntData::Running() const {
    if (!IsRunning()) return {};
    return RunningEvent{"treasure hunt", Id, window.start, window.end};
}

void TreasureHuntData::OnBegin() {
    // Both are needed: the settings may arrive while the player is still below the minimum level,
    // and a later refresh of the map lets him join.
    RemoteValues::AddReader(SettingsTurn::TreasureHunt, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &TreasureHuntData::CheckForActivation}, NotificationType::RefreshMapNodes);
}

void TreasureHuntData::ParseFromDynamicData() {
    const auto moment = [](const char* date) {
        return ServerTime::NeedTime(RemoteValues::Get<std::string>(group, date));
    };
    const auto chest = [](ChestType type, const std::string& name) {
        // For "silver" this reads "silverLevels" and "silverChest".
        return Chest{.levels = RemoteValues::Get<int>(group, name + "Levels"),
                     .type = type,
                     .prizes = Items::ParsePrizes(RemoteValues::Get<std::string>(group, name + "Chest"))};
    };
    window = {.start = moment("dateStart"), .end = moment("dateEnd")};
    // Everything stored hangs on this. If the end date in the settings changes, the player gets a
    // new hunt that begins at zero.
    Id = RemoteValues::Get<std::string>(group, "dateEnd") + " - TH";
    MinLevel = RemoteValues::Get<int>(group, "minLevel");
    chests = {chest(ChestType::bronze, "bronze"), chest(ChestType::silver, "silver"), chest(ChestType::gold, "gold")};
    // For those who joined earlier, as CheckForActivation returns before its own announcement once
    // the end is set. Needs the new Id, which is why it stands below it.
    if (IsRunning()) Announce();
    CheckForActivation();
}

// ---- when it is on

long long TreasureHuntData::SecondsLeft() const { return isOver.Read(Id) == 1 ? -1 : End().SecondsLeft(NowUtc()); }

void TreasureHuntData::CheckForActivation() {
    const MapViewManager* map = MapViewManager::Find();
    if (!map || !FixedWindow(NowUtc(), window.start, window.end).isOn) return;
    // The furthest node counts one less than the level: a minimum of 20 is met from node 19 on.
    if (map->FurthestNode() + 1 < MinLevel) return;
    {
        // The personal end and the zeroed steps are written as one, since SetOnce lets this happen
        // a single time. The block closes the transaction before the screen is announced.
        const Preferences::Transaction together;
        if (!End().SetOnce(Id + "HasAlreadySeenTreasureHunt", window.end)) return;
        steps.Write(Id, 0);
    }
    Announce();
}

void TreasureHuntData::Announce() const {
    if (!IsRunning() || !WindowsManager::Find()) return;
    GUIManager::ShowGUIQueue(GUI_TreasureHuntInterstitialDialog, FeatureScreens::TreasureHuntFeature, {},
                             {.isDue = IfThere(&TreasureHuntData::IsRunning), .once = Id});
}

// ---- the way

int TreasureHuntData::Progress() const { return steps.Read(Id); }

// The dice lead on, even after the end. Before the start they would take chests away that come only once.
int TreasureHuntData::Gain(const PlayedLevel&) const {
    const MapViewManager* map = MapViewManager::Find();
    const bool isOfDice = map && map->isPlayingRandomLevel && NowUtc() > window.start;
    // The condition takes in both sides of the ||, so a level brings one step at most, even if
    // both hold.
    return isOfDice || (IsRunning() && DoesChosenLevelCount()) ? 1 : 0;
}

void TreasureHuntData::Earn(int gain) {
    // The amount only decides whether there is a step; its size isn't used.
    if (gain > 0) IncrementProgress();
}

void TreasureHuntData::IncrementProgress() {
    // A step stored without its chest would lose the chest, because the next step no longer
    // matches its number.
    const Preferences::Transaction together;
    const int progress = Progress() + 1;
    steps.Write(Id, progress);
    // Matches the exact step: with chests at 5, 15 and 30, step 15 wins silver and 16 nothing. If
    // two chests had the same number, only the first would be won.
    const auto chest = std::ranges::find(chests, progress, &Chest::levels);
    if (chest != chests.end()) {
        // Makes SecondsLeft -1 from here on, so the hunt no longer counts as running and its sign
        // goes.
        if (chest->type == ChestType::gold) isOver.Write(Id, 1);
        RewardChestManager::Win(Text(Id, " ", NameOf(chest->type)), {.title = "treasureHuntChest.title",
                                                                     .text = "openChestDialog.title.congratulations",
                                                                     .chest = {chest->prizes},
                                                                     .chestMaterial = chest->type});
        StatsManager::Instance()->SetLastParticipatedEvent(group);
    }
    // Sent for each step; the name stays empty if no chest was reached.
    Analytics::Get().TrackMilestone({.type = "treasure hunt",
                                     .name = chest != chests.end() ? std::string(NameOf(chest->type)) : "",
                                     .level = static_cast<unsigned>(progress)});
}

// ---- on the map

std::optional<MapSign> TreasureHuntData::Sign() const {
    constexpr const char* pictures[] = {"bronzeChestIcon", "silverChestIcon", "goldChestIcon"};
    if (!IsRunning()) return {};
    const auto isAhead = [this](const Chest& chest) { return Progress() < chest.levels; };
    // The first chest not yet reached, which needs them in rising order. With chests at 5, 15 and
    // 30 and seven steps, it is 1, silver. If none is ahead it is 3, and the cap below keeps the
    // gold picture.
    const auto next = std::ranges::find_if(chests, isAhead) - chests.begin();
    return MapSign{.picture = pictures[std::min<std::ptrdiff_t>(next, 2)], .until = End().At(), .side = MapSide::Ends};
}
