#include "core/time/PersonalEnd.h"

#include <algorithm>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Ticks.h"
#include "engine/base/Text.h"

std::optional<Moment> PersonalEnd::At() const {
    const std::string stored = QXPrefs::GetString(key);
    if (form == Form::Date) {
        const std::optional<Moment> moment = ServerTime::ParseTime(stored);
        return moment ? std::optional(*moment + length) : std::nullopt;
    }
    const auto ticks = RemoteValues::Parse<double>(stored);
    if (!ticks || !(*ticks > 0 && *ticks < 9e18)) return {};
    return Ticks::ToMoment(static_cast<long long>(*ticks)) + length;
}

long long PersonalEnd::SecondsLeft(Moment now) const {
    return std::max(0LL, static_cast<long long>((At().value_or(now) - now).count()));
}

TimeWindow PersonalEnd::Window(Moment now) const {
    const std::optional<Moment> end = At();
    return end ? PersonalWindow(now, *end - length, length) : TimeWindow();
}

void PersonalEnd::Set(Moment end) const {
    const Moment stored = end - length;
    QXPrefs::SetString(key, form == Form::Date ? ServerTime::DateToString(stored) : Text(Ticks::From(stored)));
    QXPrefs::Save();
}

bool PersonalEnd::SetOnce(const std::string& seenKey, Moment end) const {
    if (QXPrefs::GetInt(seenKey) == 1) return false;
    const Preferences::Transaction together;
    QXPrefs::SetInt(seenKey, 1);
    Set(end);
    return true;
}
