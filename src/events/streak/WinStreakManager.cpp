/*
 * Counts wins in a row on the levels that count, during periods that come round again, and turns
 * them into a tier that gives presents for the next level. Wins are stored under a key of their
 * period, so a new period starts from nothing without any clearing. Starting a level moves the
 * tier into StatsManager and sets the stored wins to 0. A win then writes them back through Gain
 * and Earn, and a loss drops both. The dialog is queued after wins until it has been seen in that
 * period.
 */
#include "events/streak/WinStreakManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "events/LevelsThatCount.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(WinStreakManager);

namespace {

using SRResources::CanvasScreens::GUI_WinStreakDialog;

constexpr PeriodKey winGames("WinStreakWins_{P}");
constexpr PeriodKey wasSeen("DialogHasBeenSeen_{P}");
constexpr std::size_t mostReminders = 30;  // phones keep few more

}  // namespace

Feature WinStreakManager::AsFeature() {
    return {.name = "winstreak",
            .join = IfThere(&WinStreakManager::Join),
            .describe = IfThere(&WinStreakManager::DescribePlay),
            .gain = IfThere(&WinStreakManager::Gain),
            .earn = IfThere(&WinStreakManager::Earn),
            .stake = IfThere(&WinStreakManager::Stake),
            .sign = IfThere(&WinStreakManager::Sign),
            .open = IfThere(&WinStreakManager::Open),
            .greet = [](int) { Invite(); },
            .remind = IfThere(&WinStreakManager::Remind),
            .report = IfThere(&WinStreakManager::Report)};
}

void WinStreakManager::DescribePlay(PlayedLevel& play) const {
    play.reports.emplace_back("winstreak_active", Is_active() && DoesChosenLevelCount());
}

// Of this period and the next one.
std::vector<Reminder> WinStreakManager::Remind() const {
    using std::chrono::days;
    std::vector<Reminder> all;
    if (!data.IsEnabled || StatsManager::NumOfLevelsCompleted() < data.min_level) return all;
    const auto add = [&all](Moment onTheWall, const std::string& words, bool isDeadline = false) {
        all.push_back({.when = FromWall(onTheWall),
                       .text = Localization::Get("winstreak.notifications." + words),
                       .isDeadline = isDeadline});
    };
    // With 3 days on and 4 off, the two periods start 7 days apart. Each gets a reminder at its
    // start, one on each of its two further days, and one 6 hours before its end.
    const Moment first = Window().start;
    for (const Moment start : {first, first + data.daysActive + data.daysInactive}) {
        const Moment end = start + data.daysActive;
        add(start, "eventstart");
        // The limit holds back the daily reminders only, so the start and end are still added. The
        // three texts take turns: day 1 uses number 2, day 2 number 3 and day 3 number 1.
        for (Moment day = start + days(1); day < end && all.size() < mostReminders; day += days(1))
            add(day, Text("eventmiddle", 1 + (day - start) / days(1) % 3));
        add(end - std::chrono::hours(6), "eventend", true);
    }
    return all;
}

void WinStreakManager::Report(AnalyticsProperties& player) const {
    if (Is_active()) player.emplace_back("winstreak_tier", getTier());
}

void WinStreakManager::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::WinStreak, *this, [this] { data = WinStreakData::ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &WinStreakManager::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &WinStreakManager::OnGameLost}, NotificationType::GameLost);
}

// ---- when it is on

TimeWindow WinStreakManager::Window() const {
    return DutyCycle(NowOnTheWall(), data.EventStartDate, data.daysActive, data.daysInactive);
}

// Players' keys count the periods backwards.
std::string WinStreakManager::Period() const { return Text(-Window().number); }

bool WinStreakManager::Is_active() const {
    return data.IsEnabled && StatsManager::NumOfLevelsCompleted() >= data.min_level && Window().isOn;
}

long long WinStreakManager::SecondsLeft() const { return Window().SecondsLeftOnTheWall(); }

// ---- the wins

int WinStreakManager::getTier() const {
    const int wins = winGames.Read(Period());
    // Stored wins come first. During a level they are 0, and the tier kept in StatsManager steps
    // in, so 2 is still shown as 2. Five stored wins give tier 3.
    return std::clamp(wins > 0 ? wins : StatsManager::Instance()->winStreakTier, 0, WinStreakData::tiers);
}

void WinStreakManager::setWinGames(int wins) { winGames.Write(Period(), wins); }

const std::vector<WinStreakPowerUp>& WinStreakManager::getPowerUps(int tier) const {
    // Tier 0 has no list: its index wraps to a huge number and at() throws. Callers must rule it
    // out first.
    return data.rewards.at(static_cast<std::size_t>(tier - 1));
}

std::vector<VorlandexInventoryItem> WinStreakManager::getStartPowerUps() const {
    std::vector<VorlandexInventoryItem> all;
    if (!Is_active() || !DoesChosenLevelCount() || getTier() == 0) return all;
    for (const auto& [item, amount] : getPowerUps(getTier())) {
        // One bomb and two gems become three entries, because the level start takes single items
        // and no amounts.
        for (int i = 0; i < amount; ++i) all.push_back(item);
    }
    return all;
}

void WinStreakManager::OnGameStart() {
    if (!Is_active() || !DoesChosenLevelCount() || getTier() == 0) return;
    // The tier has to be saved before the wins are set to 0, since getTier reads them. From here
    // on a level that is never finished costs the streak.
    StatsManager::Instance()->winStreakTier = getTier();
    setWinGames(0);
}

// The period may have ended during the level: what it was started with doesn't wait for the next one.
void WinStreakManager::OnGameLost() {
    // Cleared ahead of the check, so it is also dropped when the period is over.
    StatsManager::Instance()->winStreakTier = 0;
    if (Is_active() && DoesChosenLevelCount()) setWinGames(0);
}

// The wins in a row, with this one.
int WinStreakManager::Gain(const PlayedLevel&) const {
    // The stored wins are 0 by now, so this builds on the tier kept at the start: 2 becomes 3. A
    // full streak gives 4, because getTier stops at 3.
    return Is_active() && DoesChosenLevelCount() ? getTier() + 1 : 0;
}

// Of those in a period that has ended since, only this one counts.
void WinStreakManager::Earn(int wins) {
    // The stored wins take over from here, and a leftover tier would show up again as soon as they
    // are 0.
    StatsManager::Instance()->winStreakTier = 0;
    if (wins == 0 || !Is_active()) return;
    // A missing key means that this period has seen no win and no start with a streak. If a level
    // begun in the last period brings 3, only 1 is written.
    if (!QXPrefs::HasKey(winGames.In(Period()))) wins = 1;
    setWinGames(wins);
    // A fourth win leaves the flame as it is, so the sign doesn't glow for it. Growth not yet
    // shown on the map is kept.
    hasGrown = hasGrown || wins <= WinStreakData::tiers;
    if (!HasDialogBeenSeen()) Invite();
}

std::vector<Collected> WinStreakManager::Stake() const {
    std::vector<Collected> presents;
    // An empty list also covers tier 0, which getPowerUps below wouldn't accept.
    if (getStartPowerUps().empty()) return presents;
    for (const auto& [item, amount] : getPowerUps(getTier())) {
        presents.push_back({.picture = Items::GetSpriteName(item), .amount = amount});
    }
    return presents;
}

// ---- on the map

std::optional<MapSign> WinStreakManager::Sign() {
    constexpr double secondsOfGlow = 6;
    if (!Is_active()) return {};
    // The growth is used up by the first sign that asks. The glow then lasts 6 seconds from that
    // moment, not from the win, so the player is on the map to see it.
    if (std::exchange(hasGrown, false)) glowsUntil = Clock::RealNow() + secondsOfGlow;
    return MapSign{.picture = Text("streakSign", getTier()),
                   .until = NowUtc() + std::chrono::seconds(SecondsLeft()),
                   .isToCollect = Clock::RealNow() < glowsUntil};
}

void WinStreakManager::Open() const {
    if (Is_active()) GUIManager::ShowGUI(GUI_WinStreakDialog);
}

// Asked when its turn comes: the settings may not have arrived yet.
void WinStreakManager::Invite() {
    if (WindowsManager* windows = WindowsManager::Find())
        windows->AddStepAfterLevel(IfThere(&WinStreakManager::Show), Urgency::Event, "win streak");
}

bool WinStreakManager::Show() const {
    // Checked again here because the period may have ended, or the dialog been opened from the
    // map, since Invite queued it.
    return Is_active() && !HasDialogBeenSeen() && GUIManager::ShowGUI(GUI_WinStreakDialog);
}

bool WinStreakManager::HasDialogBeenSeen() const { return wasSeen.Read(Period()) != 0; }
void WinStreakManager::SetDialogSeen() { wasSeen.Write(Period(), 1); }
