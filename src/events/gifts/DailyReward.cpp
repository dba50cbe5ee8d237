/*
 * Keeps the count of unlocked daily gifts and the list of days still to be taken, both in the
 * preferences, and hands the gifts out. When the game greets the player, Unlock() adds days to the
 * list and raises the count; the map sign and the calendar read from both. Collect() takes the
 * oldest day off the list and turns it into a debt, and Show() presents that debt by its id, as a
 * chest or in a dialog. Show() then queues the calendar again for whatever still waits.
 */
#include "events/gifts/DailyReward.h"

#include <algorithm>

#include "core/prefs/QXPrefs.h"
#include "core/prefs/SecureValue.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerDay.h"
#include "core/time/Windows.h"
#include "engine/base/Text.h"
#include "events/gifts/RewardInfoDialog.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "ui/screens/GUIManager.h"

namespace {

using SRResources::CanvasScreens::GUI_DailyRewardDialog;
using SRResources::CanvasScreens::GUI_RewardInfoDialog;

constexpr const char* isWaitingKey = "HasPendingReward";
constexpr const char* waitingKey = "GFHfiberY^56";

// Counts on players' devices are encoded with these two settings: never change them.
SecureIntValue Total() {
    constexpr const char* group = "Daily Reward Count";
    return {"GjeivXDFf31$", RemoteValues::Get<int>(group, "salt"), RemoteValues::Get<int>(group, "multiplier")};
}

// Days 3 and 4 are stored as "3,4" with the flag at 1, no days as an empty text with the flag at
// 0. The flag has to fall with the last day: Waiting() takes an empty list with the flag still at
// 1 for a waiting gift.
void StoreWaiting(const std::vector<int>& waiting) {
    std::string list;
    for (const int day : waiting) list += Text(list.empty() ? "" : ",", day);
    QXPrefs::SetString(waitingKey, list);
    QXPrefs::SetInt(isWaitingKey, waiting.empty() ? 0 : 1);
}

// The list is looked at again when the step runs, as the gift may have been taken from the map
// since it was queued.
bool ShowCalendar() { return !DailyReward::Waiting().empty() && GUIManager::ShowGUI(GUI_DailyRewardDialog); }

void ShowCalendarOnMap() {
    constexpr int screens = 2;  // the gift follows
    WindowsManager* windows = WindowsManager::Find();
    if (!windows || DailyReward::Waiting().empty()) return;
    windows->AddStepAfterLevel(ShowCalendar, Urgency::Gift, "calendar", screens);
}

// Subscribers often find several. Between two gifts it tells when the next one comes, and opens the calendar.
std::optional<MapSign> Sign() {
    const std::size_t waiting = DailyReward::Waiting().size();
    if (waiting > 0)
        return MapSign{.picture = "giftParcel", .text = waiting > 1 ? Text(waiting) : "", .isToCollect = true};
    // Before the first gift there is no sign at all, not even the time until the next one.
    if (DailyReward::GetTotalRewardsUnlocked() == 0) return {};
    return MapSign{.picture = "giftParcel", .until = NowUtc() + std::chrono::seconds(PlayerDay::SecondsLeft())};
}

// From its button on the map the gift comes at once.
void Open() {
    if (DailyReward::Waiting().empty()) {
        GUIManager::ShowGUI(GUI_DailyRewardDialog);
    } else {
        // Collect() has stored the debt before anything is opened, so the gift doesn't depend on
        // the screen.
        DailyReward::Show(DailyReward::Collect());
    }
}

}  // namespace

DailyReward::Gift DailyReward::GiftOf(int day) {
    const std::vector<std::string> gifts = RemoteValues::Split(RemoteValues::Get<std::string>("Daily Reward", "days"));
    const auto index = static_cast<std::size_t>(day);
    // A day beyond the list, or a name that is no item, falls back to the default Gift, which is a
    // chest. A negative day becomes a huge index and ends there too.
    const auto item = index < gifts.size() ? FromName<VorlandexInventoryItem>(gifts[index]) : std::nullopt;
    return item ? Gift{false, *item} : Gift{};
}

Feature DailyReward::AsFeature() {
    return {.name = "dailyReward", .sign = Sign, .open = Open, .greet = [](int daysUnplayed) {
                // Has to come before the calendar is queued, which is skipped while nothing waits.
                Unlock(daysUnplayed);
                ShowCalendarOnMap();
            }};
}

// Where the settings have changed after all, the calendar begins anew.
int DailyReward::GetTotalRewardsUnlocked() { return std::max(0, Total().Value()); }

// Earlier versions kept no list where only one was waiting.
std::vector<int> DailyReward::Waiting() {
    std::vector<int> waiting;
    for (const std::string& entry : RemoteValues::Split(QXPrefs::GetString(waitingKey))) {
        const auto day = RemoteValues::Parse<int>(entry);
        // These numbers become indices into the slots of the calendar, so whatever isn't a day
        // from 0 to 14 is dropped.
        if (day && *day >= 0 && *day < days) waiting.push_back(*day);
    }
    if (waiting.empty() && QXPrefs::GetInt(isWaitingKey) == 1) waiting = {GetTotalRewardsUnlocked() % days};
    return waiting;
}

int DailyReward::CurrentRewardIndex() {
    const std::vector<int> waiting = Waiting();
    return waiting.empty() ? GetTotalRewardsUnlocked() % days : waiting.front();
}

int DailyReward::DaysTaken() {
    const std::vector<int> waiting = Waiting();
    // Days count from 0, so the index of the oldest waiting day is also the number of days before
    // it in its row: waiting for day 3 means that 0, 1 and 2 are taken.
    if (!waiting.empty()) return waiting.front();
    const int total = GetTotalRewardsUnlocked();
    // A full row stays full until the next gift: a total of 15 gives 14 % 15 + 1 = 15, and 16
    // gives 1. A plain total % days would show an empty row at 15.
    return total == 0 ? 0 : (total - 1) % days + 1;
}

// A day brings one gift, to subscribers that of the next day as well.
void DailyReward::Unlock(int daysUnplayed) {
    // However many days were missed, they bring no more than one would; 0 or less means no new day
    // and no gift.
    if (daysUnplayed <= 0) return;
    // Count and list have to change together: with only one of them stored, a day would be skipped
    // or given twice.
    const Preferences::Transaction together;
    std::vector<int> waiting = Waiting();
    const int gifts = Port<StorePort>::Get().HasActiveSubscription() ? 2 : 1;
    for (int i = 0; i < gifts; ++i) {
        const int total = GetTotalRewardsUnlocked();
        // A row may end between two gifts: with a total of 14 a subscriber gets day 14 and then
        // day 0 of the next row.
        waiting.push_back(total % days);
        Total().SetValue(total + 1);
    }
    StoreWaiting(waiting);
}

std::string DailyReward::Collect() {
    std::vector<int> waiting = Waiting();
    if (waiting.empty()) return {};
    const Gift gift = GiftOf(waiting.front());
    waiting.erase(waiting.begin());

    // The day leaves the list and the debt is made in one go; apart, the gift could be lost or
    // given twice.
    const Preferences::Transaction together;
    const std::string debt = Owed::NewId("daily gift");
    StoreWaiting(waiting);
    if (gift.isChest) {
        RewardChestManager::Win(debt, {.chestMaterial = ChestType::bronzeDailyReward});
    } else {
        Owed::Add({.id = debt, .reason = "daily gift", .reward = {.chest = {{{gift.item, 1}}}}});
    }
    return debt;
}

void DailyReward::Show(const std::string& name) {
    const std::vector<Debt> debts = Owed::Open();
    const auto debt = std::ranges::find(debts, name, &Debt::id);
    // A name that isn't among the open debts opens nothing and queues nothing.
    if (debt == debts.end()) return;
    if (debt->isChest) {
        RewardChestManager::Instance()->Show(name);
    } else if (auto* dialog = GUIManager::ShowGUI<RewardInfoDialog>(GUI_RewardInfoDialog)) {
        dialog->Show(*debt);
    }
    ShowCalendarOnMap();
}
