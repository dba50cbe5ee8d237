#include "core/net/ServerTime.h"

#include <cstdio>
#include <vector>

#include "core/net/ConnectivityPollManager.h"
#include "core/net/Servers.h"
#include "engine/object/World.h"

namespace {

REGISTER(ServerTime);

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

struct Fields {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
};

std::optional<ServerTime::Date> DateOf(const Fields& f) {
    using namespace std::chrono;
    const year_month_day day(year(f.year), month(static_cast<unsigned>(f.month)),
                             std::chrono::day(static_cast<unsigned>(f.day)));
    const auto isWithin = [](int number, int end) { return number >= 0 && number < end; };
    if (f.year <= 0 || !day.ok() || !isWithin(f.hour, 24) || !isWithin(f.minute, 60) || !isWithin(f.second, 60)) {
        return {};
    }
    return sys_days(day) + hours(f.hour) + minutes(f.minute) + seconds(f.second);
}

}  // namespace

std::optional<ServerTime::Date> ServerTime::ParseTime(std::string_view text) {
    if (!HasForm(text)) return {};
    return DateOf({Number(text, 0, 4), Number(text, 5, 2), Number(text, 8, 2), Number(text, 11, 2), Number(text, 14, 2),
                   Number(text, 17, 2)});
}

// "12/17/2020 8:05 PM" has the form "#/#/# #:# PM".
std::optional<ServerTime::Date> ServerTime::ParseStoredTime(std::string_view text) {
    std::string form;
    std::vector<int> numbers;
    for (const char sign : text) {
        const bool isDigit = '0' <= sign && sign <= '9';
        if (!isDigit) {
            form += sign;
        } else if (form.ends_with('#') && numbers.back() < 1000) {
            numbers.back() = numbers.back() * 10 + (sign - '0');
        } else {
            form += '#';
            numbers.push_back(sign - '0');
        }
    }
    if (form == "#-#-#T#:#:#" || form == "#-#-# #:#:#" || form == "#-#-#CEST#:#:#") {
        return DateOf({numbers[0], numbers[1], numbers[2], numbers[3], numbers[4], numbers[5]});
    }
    const bool isAfternoon = form.ends_with(" PM");
    const bool hasHalves = isAfternoon || form.ends_with(" AM");
    if (hasHalves) form.resize(form.size() - 3);
    if (form != "#/#/# #:#:#" && !(hasHalves && form == "#/#/# #:#")) return {};
    int hour = numbers[3];
    if (hasHalves) {
        if (hour < 1 || hour > 12) return {};
        hour = hour % 12 + (isAfternoon ? 12 : 0);
    }
    return DateOf({numbers[2], numbers[0], numbers[1], hour, numbers[4], numbers.size() > 5 ? numbers[5] : 0});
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
