/*
 * Counts per day under two preference keys for each counter: the day of the year with the count,
 * and the year. A count holds only when both match PlayerDay's date. Reading clears one that has
 * run out, and incrementing writes over it, so no reset at midnight is needed.
 */
#include "core/time/PlayerPrefsUtils.h"

#include <chrono>
#include <optional>
#include <string>

#include "core/prefs/QXPrefs.h"
#include "core/time/PlayerDay.h"
#include "engine/base/ParseNumber.h"
#include "engine/base/Text.h"

namespace {

struct DayOfYear {
    int year;
    int day;  // of the year, from 1
};

DayOfYear Today() {
    using namespace std::chrono;
    const sys_days date = PlayerDay::Today();
    const year_month_day calendar(date);
    // January 1 is 0 days after itself and becomes 1; December 31 of a leap year becomes 366.
    return {static_cast<int>(calendar.year()),
            static_cast<int>((date - sys_days(calendar.year() / 1 / 1)).count()) + 1};
}

// "day,count"
std::optional<int> CountOf(const std::string& text, int day) {
    // The comma belongs to the comparison: "35,2" is 2 on day 35, but doesn't pass for day 3.
    const std::string start = Text(day, ",");
    int count = 0;
    const bool isToday = text.starts_with(start) && ParseNumber(text.substr(start.size()), count);
    return isToday ? std::optional(count) : std::nullopt;
}

// No counter may be called like another with "Year" after it, or its count would share a key with
// the other's year.
std::string KeyOf(std::string_view counter) { return Text("TimesDoneFor", counter); }
// The day of the year comes round again: the year stands under a key of its own.
std::string YearKeyOf(std::string_view counter) { return Text("TimesDoneFor", counter, "Year"); }

std::optional<int> StoredCount(std::string_view counter, DayOfYear today) {
    // A count without a stored year passes as this year's.
    if (QXPrefs::GetInt(YearKeyOf(counter), today.year) != today.year) return {};
    return CountOf(QXPrefs::GetString(KeyOf(counter)), today.day);
}

}  // namespace

int PlayerPrefsUtils::GetTimesDoneTodayForItem(std::string_view counter) {
    if (const auto count = StoredCount(counter, Today())) return *count;
    // Reached where the count is missing, unreadable or of another day. Preferences are written
    // only if there is something to delete.
    if (QXPrefs::HasKey(KeyOf(counter))) {
        QXPrefs::DeleteKey(KeyOf(counter));
        QXPrefs::DeleteKey(YearKeyOf(counter));
        QXPrefs::Save();
    }
    return 0;
}

void PlayerPrefsUtils::IncrementTimesDoneTodayForItem(std::string_view counter, int times) {
    const DayOfYear today = Today();
    // On day 35 a stored "34,5" counts as 0, so one more gives "35,1".
    const int count = StoredCount(counter, today).value_or(0) + times;
    QXPrefs::SetString(KeyOf(counter), Text(today.day, ",", count));
    QXPrefs::SetInt(YearKeyOf(counter), today.year);
    QXPrefs::Save();
}
