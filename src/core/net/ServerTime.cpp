#include "core/net/ServerTime.h"

#include <cstdio>

#include "core/net/ConnectivityPollManager.h"
#include "core/net/Servers.h"
#include "engine/object/World.h"

namespace {

const Registered<ServerTime> registered("ServerTime");

// The digits of a field; the pattern has been checked.
int Number(std::string_view text, std::size_t start, std::size_t length) {
    int number = 0;
    for (const char digit : text.substr(start, length)) number = number * 10 + (digit - '0');
    return number;
}

bool HasForm(std::string_view text) {
    constexpr std::string_view form = "0000-00-00T00:00:00";
    if (text.size() != form.size()) return false;
    for (std::size_t i = 0; i < form.size(); ++i) {
        if (form[i] == '0' ? text[i] < '0' || text[i] > '9' : text[i] != form[i]) return false;
    }
    return true;
}

}  // namespace

std::optional<ServerTime::Date> ServerTime::ParseTime(std::string_view text) {
    using namespace std::chrono;
    if (!HasForm(text)) return {};
    const int theYear = Number(text, 0, 4);
    const year_month_day day(year(theYear), month(static_cast<unsigned>(Number(text, 5, 2))),
                             std::chrono::day(static_cast<unsigned>(Number(text, 8, 2))));
    const int theHours = Number(text, 11, 2);
    const int theMinutes = Number(text, 14, 2);
    const int theSeconds = Number(text, 17, 2);
    if (theYear == 0 || !day.ok() || theHours > 23 || theMinutes > 59 || theSeconds > 59) return {};
    return sys_days(day) + hours(theHours) + minutes(theMinutes) + seconds(theSeconds);
}

std::string ServerTime::DateToString(Date date) {
    using namespace std::chrono;
    const year_month_day day(floor<days>(date));
    const hh_mm_ss time(date - floor<days>(date));
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d", static_cast<int>(day.year()),
                  static_cast<unsigned>(day.month()), static_cast<unsigned>(day.day()),
                  static_cast<int>(time.hours().count()), static_cast<int>(time.minutes().count()),
                  static_cast<int>(time.seconds().count()));
    return text;
}

ServerTime* ServerTime::Instance() {
    if (!_instance) _instance = World::FindFirst<ServerTime>();
    return _instance.Get();
}

void ServerTime::OnCreate() {
    if (_instance && _instance.Get() != this) {
        Destroy();
        return;
    }
    _instance = this;
    Host().Persist();
}

void ServerTime::RetrieveServerTime(std::function<void(std::optional<Date>)> onComplete) {
    ConnectivityPollManager::SendHttpMessageGet(
        Servers::Url(Servers::gameServer, "serverTime.php"),
        [onComplete](const HttpReply& reply) { onComplete(ParseTime(reply.body)); },
        [onComplete](const HttpReply&) { onComplete({}); }, *this);
}
