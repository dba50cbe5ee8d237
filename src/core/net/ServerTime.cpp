/*
 * Reads dates in several spellings, writes them in one, and asks the game server for its time.
 * Parsing reduces a text to a form of digits and signs, compares it with the accepted forms, and
 * leaves the values to DateOf. The component keeps itself to one instance, shared through
 * _instance.
 */
#include "core/net/ServerTime.h"

#include <array>
#include <cctype>
#include <cstdio>
#include <stdexcept>

#include "core/net/HttpMessages.h"
#include "core/net/Servers.h"
#include "engine/base/Text.h"
#include "engine/object/World.h"

namespace {

REGISTER(ServerTime);

struct Fields {
    int year, month, day, hour, minute, second;
};

std::optional<ServerTime::Date> DateOf(const Fields& f) {
    using namespace std::chrono;
    // The upper limits come first because chrono's month and day don't reliably hold values above
    // 255. Zeros and days such as 30 February are left to ok().
    if (f.month > 12 || f.day > 31 || f.hour > 23 || f.minute > 59 || f.second > 59) return {};
    const year_month_day date(year(f.year), month(static_cast<unsigned>(f.month)), day(static_cast<unsigned>(f.day)));
    if (!date.ok()) return {};
    return sys_days(date) + hours(f.hour) + minutes(f.minute) + seconds(f.second);
}

}  // namespace

// "12/17/2020 8:05 PM" has the form "2/2/42:2PM": 4 stands for a year, 2 for a shorter number. Blanks only part them.
std::optional<ServerTime::Date> ServerTime::ParseTime(std::string_view text) {
    std::string form;
    std::array<int, 6> numbers{};
    std::size_t count = 0;
    int digits = 0;  // so far
    for (const char sign : text) {
        if (sign < '0' || sign > '9') {
            if (!std::isspace(static_cast<unsigned char>(sign))) form += sign;
            digits = 0;
            continue;
        }
        if (digits == 0) {
            if (count == numbers.size()) return {};
            ++count;
            form += '2';
        }
        numbers[count - 1] = numbers[count - 1] * 10 + (sign - '0');
        // Four digits close a number, so \"20201217\" reads as 2020 and 1217, form \"44\", and is
        // refused. This also keeps each number below 10,000.
        if (++digits == 4) {
            form.back() = '4';
            digits = 0;
        }
    }
    if (form == "4-2-2T2:2:2" || form == "4-2-22:2:2" || form == "4-2-2CEST2:2:2") {
        return DateOf({numbers[0], numbers[1], numbers[2], numbers[3], numbers[4], numbers[5]});
    }
    int hour = numbers[3];
    if (form.ends_with("AM") || form.ends_with("PM")) {
        if (hour < 1 || hour > 12) return {};
        // 12 AM becomes 0, 12 PM stays 12 and 8 PM becomes 20.
        hour = hour % 12 + (form.ends_with("PM") ? 12 : 0);
        form.resize(form.size() - 2);
        // A time without seconds takes the full form for the check below; its sixth number is
        // still 0 from the start.
        if (form == "2/2/42:2") form += ":2";
    }
    if (form != "2/2/42:2:2") return {};
    // These forms put the month first, then day and year, hence the changed order.
    return DateOf({numbers[2], numbers[0], numbers[1], hour, numbers[4], numbers[5]});
}

ServerTime::Date ServerTime::NeedTime(std::string_view text) {
    const auto date = ParseTime(text);
    if (!date) throw std::runtime_error(Text("\"", text, "\" is no date"));
    return *date;
}

std::string ServerTime::DateToString(Date date) {
    using namespace std::chrono;
    // Rounding down rather than towards zero keeps the time of day positive for dates before 1970
    // too.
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
    // Searches the world only while no instance is held, so a caller may come before OnCreate has
    // set it.
    if (!_instance) _instance = World::FindFirst<ServerTime>();
    return _instance.Get();
}

void ServerTime::OnCreate() {
    // A second instance destroys itself and returns before it can replace the first or be made
    // persistent.
    if (_instance && _instance.Get() != this) {
        Destroy();
        return;
    }
    _instance = this;
    Host().Persist();
}

// Error pages also reach the first callback, as this request passes no onDownload; a body that is
// no date gives nothing, just like a failed request.
void ServerTime::RetrieveServerTime(std::function<void(std::optional<Date>)> onComplete) {
    SendHttpMessageGet(
        Servers::Url(Servers::gameServer, "serverTime.php"),
        [onComplete](const HttpReply& reply) { onComplete(ParseTime(reply.body)); },
        [onComplete](const HttpReply&) { onComplete({}); }, *this);
}
