/*
 * Keeps a moment in the preferences as text and turns it back into a UTC end. What is stored is
 * the end minus `length`: with a length of zero the end itself, otherwise the beginning. Set takes
 * the length off and At adds it again; SecondsLeft and Window build on At. A wall time is stored
 * with its offset from UTC under a second key, so that it stays the same moment when the player
 * changes zones.
 */
#include "core/time/PersonalEnd.h"

#include <algorithm>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Ticks.h"
#include "engine/base/Text.h"

namespace {

std::string ZoneKey(const std::string& key) { return key + "Zone"; }  // seconds east of Greenwich

std::optional<Moment> Read(const std::string& stored, PersonalEnd::Form form) {
    if (form == PersonalEnd::Form::Date) return ServerTime::ParseTime(stored);
    const auto ticks = RemoteValues::Parse<double>(stored);
    // Written as a negation so that NaN is refused, too. The upper bound keeps the cast below
    // within a long long, which ends near 9.22e18.
    if (!ticks || !(*ticks > 0 && *ticks < 9e18)) return {};
    return Ticks::ToMoment(static_cast<long long>(*ticks));
}

// Where only the end is stored under the key itself. Earlier versions didn't keep the beginning.
std::string BegunKey(const std::string& key) { return key + "Begun"; }

// Earlier versions kept no zone: it is that of today.
Moment FromWallOf(const std::string& key, Moment stored) {
    const std::string zoneKey = ZoneKey(key);
    // 12:00 stored with 7200 seconds is 10:00 UTC, wherever the device is now.
    return QXPrefs::HasKey(zoneKey) ? stored - std::chrono::seconds(QXPrefs::GetInt(zoneKey)) : FromWall(stored);
}

}  // namespace

std::optional<Moment> PersonalEnd::At() const {
    const std::optional<Moment> stored = Read(QXPrefs::GetString(key), form);
    if (!stored) return {};
    return (isStoredOnTheWall ? FromWallOf(key, *stored) : *stored) + length;
}

// A clock that is put right by some hours hides nothing.
long long PersonalEnd::SecondsLeft(Moment now) const {
    constexpr std::chrono::days putRight(1);
    const std::optional<Moment> begun = ServerTime::ParseTime(QXPrefs::GetString(BegunKey(key)));
    // Only ends stored without a length have this date; for others the check falls away.
    if (begun && now < *begun - putRight) return 0;
    // Without a stored end, now stands in for it, which gives 0.
    return std::max(0LL, static_cast<long long>((At().value_or(now) - now).count()));
}

TimeWindow PersonalEnd::Window(Moment now) const {
    const std::optional<Moment> end = At();
    // Taking the length off again gives the stored beginning. With a length of zero the window is
    // never on.
    return end ? PersonalWindow(now, *end - length, length) : TimeWindow();
}

void PersonalEnd::Set(Moment end) const {
    const Preferences::Transaction together;
    Moment stored = end - length;
    if (isStoredOnTheWall) {
        const Moment onTheWall = ToWall(stored);
        // The offset that held at the stored moment, which may differ from today's when summer
        // time lies between.
        QXPrefs::SetInt(ZoneKey(key), static_cast<int>((onTheWall - stored).count()));
        stored = onTheWall;
    }
    QXPrefs::SetString(key, form == Form::Date ? ServerTime::DateToString(stored) : Text(Ticks::From(stored)));
    if (length.count() == 0) QXPrefs::SetString(BegunKey(key), ServerTime::DateToString(NowUtc()));
}

bool PersonalEnd::SetOnce(const std::string& seenKey, Moment end) const {
    if (QXPrefs::GetInt(seenKey) == 1) return false;
    const Preferences::Transaction together;
    QXPrefs::SetInt(seenKey, 1);
    Set(end);
    return true;
}
