/*
 * Counts sessions and days played in a row, and keeps the date of the first session. BeginSession
 * runs at the start and after a long enough absence; it hands over to CountDay, which compares the
 * stored last day with today before replacing it. Read gathers the stored values into a record.
 * The date behind InstallDate has a key of its own and is set only through SetInstallDate.
 */
#include "player/stats/PlaySessions.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"

REGISTER(PlaySessions);

namespace {

constexpr const char* sessionsKey = "session_id";
constexpr const char* firstSessionKey = "install_date";
constexpr const char* installDateKey = "AppInstallDate";
constexpr const char* lastDayKey = "last_session_date";
constexpr const char* daysKey = "consecutive_days_played";
constexpr const char* mostDaysKey = "max_days_played_consecutively";

// The month comes first: 7 March 2024 is 03-07-2024. DayFromText expects the same form.
std::string DayToText(Moment moment) {
    const std::chrono::year_month_day day(std::chrono::floor<std::chrono::days>(moment));
    char text[32];
    std::snprintf(text, sizeof text, "%02u-%02u-%d", static_cast<unsigned>(day.month()),
                  static_cast<unsigned>(day.day()), static_cast<int>(day.year()));
    return text;
}

std::optional<Moment> DayFromText(const std::string& text) {
    unsigned month = 0, day = 0;
    int year = 0, length = 0;
    // The %n stores how many characters were read and doesn't count among the three. Comparing it
    // with the size refuses text with something behind the year, and ok() refuses days such as
    // 02-30.
    const bool isRead = std::sscanf(text.c_str(), "%2u-%2u-%d%n", &month, &day, &year, &length) == 3;
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!isRead || static_cast<std::size_t>(length) != text.size() || !date.ok()) return {};
    return std::chrono::sys_days(date);
}

// After a gap the row begins with the next day.
void CountDay(Moment now) {
    const auto lastDay = DayFromText(QXPrefs::GetString(lastDayKey));
    // A missing or unreadable day counts as today, so the row stays as it is. The row counts steps
    // from one day to the next: three days in a row give 2.
    const long long passed = lastDay ? DaysBetween(*lastDay, now) : 0;
    if (passed == 1) {
        const int days = QXPrefs::GetInt(daysKey) + 1;
        QXPrefs::SetInt(daysKey, days);
        QXPrefs::SetInt(mostDaysKey, std::max(days, QXPrefs::GetInt(mostDaysKey)));
    } else if (passed > 1) {
        QXPrefs::SetInt(daysKey, 0);
    }
    QXPrefs::SetString(lastDayKey, DayToText(now));
}

}  // namespace

void PlaySessions::BeginSession() {
    const Preferences::Transaction together;
    const Moment now = NowUtc();
    QXPrefs::SetInt(sessionsKey, QXPrefs::GetInt(sessionsKey) + 1);
    if (QXPrefs::GetString(firstSessionKey).empty()) QXPrefs::SetString(firstSessionKey, ServerTime::DateToString(now));
    CountDay(now);
}

// Some phones tell of a return at the start, too.
void PlaySessions::OnApplicationPause(bool isPaused) {
    // The exchange clears the moment on return, so a second return in a row finds nothing. A
    // return at the start finds nothing either and doesn't count a session beside the one from
    // OnBegin. After 9 minutes away the session goes on, after 10 a new one begins.
    const std::optional<Moment> left = std::exchange(awaySince, isPaused ? std::optional(NowUtc()) : std::nullopt);
    if (isPaused || !left) return;
    if (NowUtc() - *left >= std::chrono::minutes(SESSION_EXPIRY_IN_MINUTES)) BeginSession();
}

PlaySessions::Record PlaySessions::Read() {
    Record record{.sessions = QXPrefs::GetInt(sessionsKey),
                  .installDate = QXPrefs::GetString(firstSessionKey),
                  .installDays = {},
                  .consecutiveDays = QXPrefs::GetInt(daysKey),
                  .mostConsecutiveDays = QXPrefs::GetInt(mostDaysKey)};
    if (const auto installed = ServerTime::ParseTime(record.installDate)) {
        // Whole periods of 24 hours, not calendar days: 47 hours give 1. An unreadable date leaves
        // the field empty.
        record.installDays = static_cast<int>(std::chrono::floor<std::chrono::days>(NowUtc() - *installed).count());
    }
    return record;
}

// BeginSession has already raised the count, so it is 1 throughout the first session.
bool PlaySessions::IsFirstSession() { return QXPrefs::GetInt(sessionsKey) < 2; }

std::optional<Moment> PlaySessions::InstallDate() { return ServerTime::ParseTime(QXPrefs::GetString(installDateKey)); }

void PlaySessions::SetInstallDate(Moment date) {
    QXPrefs::SetString(installDateKey, ServerTime::DateToString(date));
    QXPrefs::Save();
}
