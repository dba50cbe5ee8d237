/*
 * Finds out how many days the player was away and passes that on to the features, first to those
 * that greet, then to those with an offer. The startup settings set it off; from then on OnUpdate
 * watches for a change of day and tells the WindowsManager of it, too. The day of the last
 * greeting is kept as text in the preferences, for the next run.
 */
#include "play/features/DailyMessagesManager.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerDay.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "play/features/WindowsManager.h"
#include "play/launch/Feature.h"

REGISTER(DailyMessagesManager);

namespace {

constexpr const char* lastOpenedKey = "LastTimeOpenedDate";

std::optional<std::chrono::sys_days> ParseDate(std::string_view text) {
    const std::vector<std::string> parts = RemoteValues::Split(text, '-');
    if (parts.size() != 3) return {};
    const auto year = RemoteValues::Parse<int>(parts[0]);
    const auto month = RemoteValues::Parse<int>(parts[1]);
    const auto day = RemoteValues::Parse<int>(parts[2]);
    if (!year || !month || !day) return {};
    const std::chrono::year_month_day date{std::chrono::year(*year), std::chrono::month(static_cast<unsigned>(*month)),
                                           std::chrono::day(static_cast<unsigned>(*day))};
    // Turns away what the calendar doesn't have, such as 2024-2-30.
    return date.ok() ? std::optional(std::chrono::sys_days(date)) : std::nullopt;
}

int PriorityOf(const Feature& feature) {
    return RemoteValues::Get<int>("Startup Interstitials Priority", feature.name);
}

}  // namespace

void DailyMessagesManager::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::StartupDialogs, *this, [this] { CheckForDailyMessages(); });
}

// Midnight, or the return from a long time in the background.
void DailyMessagesManager::OnUpdate() {
    const long long now = Clock::UtcSeconds();
    // Until the first greeting greetedDay is the epoch, and the test ends there. After that the
    // exchange lets one frame a second pass.
    if (greetedDay == std::chrono::sys_days() || std::exchange(lastLook, now) == now) return;
    if (greetedDay == PlayerDay::Today()) return;
    CheckForDailyMessages();
    // After the check, so that what the features have just queued is there when the greeting
    // begins.
    if (WindowsManager* windows = WindowsManager::Find()) windows->OnNewDay();
}

std::string DailyMessagesManager::GetTodaysDate() {
    const std::chrono::year_month_day today(PlayerDay::Today());
    return Text(static_cast<int>(today.year()), '-', static_cast<unsigned>(today.month()), '-',
                static_cast<unsigned>(today.day()));
}

std::string DailyMessagesManager::GetLastTimeOpenedDate() { return QXPrefs::GetString(lastOpenedKey, GetTodaysDate()); }

// From "2024-2-28" to "2024-3-1" it is 2. A date that can't be read gives 0, and a calendar that
// was set back a negative number.
int DailyMessagesManager::GetDaysDiff(std::string_view lastOpened, std::string_view today) {
    const auto from = ParseDate(lastOpened);
    const auto to = ParseDate(today);
    return from && to ? static_cast<int>((*to - *from).count()) : 0;
}

void DailyMessagesManager::CheckForDailyMessages() {
    greetedDay = PlayerDay::Today();
    const std::string today = GetTodaysDate();
    const std::string last = GetLastTimeOpenedDate();
    const Preferences::Transaction together;  // a day counts once, with all that it brings
    // Another day counts as 1 at least, even if its text can't be read or lies in the future. 0
    // means the first run or the same day again.
    ShowDailyDialogs(last == today ? 0 : std::max(1, GetDaysDiff(last, today)));
    QXPrefs::SetString(lastOpenedKey, today);
}

void DailyMessagesManager::ShowDailyDialogs(int daysUnplayed) {
    AskFeatures(&Feature::greet, daysUnplayed);
    std::vector<const Feature*> offers;
    for (const Feature& feature : Features()) {
        if (feature.offerToday) offers.push_back(&feature);
    }
    // The lowest number comes first, and equal ones keep their order in Features().
    std::ranges::stable_sort(offers, {}, [](const Feature* feature) { return PriorityOf(*feature); });
    for (const Feature* feature : offers) feature->offerToday(daysUnplayed);  // the host knows how much is enough
}
