/*
 * Replaces marks such as "@now-2h" or "@today/7d+1d" in a text with dates reckoned from a given
 * time. DeskTime::Read takes that time from the clock, and FillInDates finds the marks, rounds and
 * shifts each moment, and has DateText write it. The text between marks is copied unchanged.
 */
#include "tools/devserver/desk/RelativeDates.h"

#include <cstdio>
#include <ctime>
#include <regex>
#include <string_view>
#include <vector>

namespace {

using namespace std::chrono;

// Stretches are counted from this fixed day, so their borders stay put from one call to the next.
constexpr sys_days firstDay = 2024y / January / 1;

seconds UnitOf(char letter) {
    if (letter == 'd') return days(1);
    return letter == 'h' ? seconds(hours(1)) : seconds(minutes(1));
}

// "7", or "(0|70|21)" of which each stretch takes the next.
long long CountOf(const std::string& text, long long stretch) {
    // In stretch 4 the list "(0|70|21)" gives 4 % 3 = 1, and so 70.
    if (text.front() != '(') return std::stoll(text);
    std::vector<long long> turns;
    const std::regex number("\\d+");
    for (std::sregex_iterator one(text.begin(), text.end(), number), end; one != end; ++one) {
        turns.push_back(std::stoll(one->str()));
    }
    return turns[static_cast<std::size_t>(stretch) % turns.size()];
}

}  // namespace

DeskTime DeskTime::Read() {
    const auto now = floor<seconds>(Now());
    const std::time_t stamp = system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&stamp, &local);
    const year_month_day date(year(local.tm_year + 1900), month(static_cast<unsigned>(local.tm_mon + 1)),
                              day(static_cast<unsigned>(local.tm_mday)));
    // `now` is in UTC, but `today` is the local calendar date at 00:00. Two hours ahead of UTC,
    // 23:30 on 5 May has 6 May as its today.
    return {now, sys_days(date)};
}

std::string DateText(sys_seconds moment) {
    const year_month_day date(floor<days>(moment));
    const hh_mm_ss time(moment - floor<days>(moment));
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                  static_cast<int>(time.hours().count()), static_cast<int>(time.minutes().count()),
                  static_cast<int>(time.seconds().count()));
    return text;
}

std::string FillInDates(const std::string& text, const DeskTime& time) {
    // The groups are: one "@" or two, the base, the stretch with its slash, its number of days,
    // and all shifts together. The second pattern takes the shifts apart.
    static const std::regex date(R"((@@?)(now|today)(/(\d+)d)?((?:[+-](?:\d+|\([\d|]+\))[dhm])*))");
    static const std::regex shift(R"(([+-])(\d+|\([\d|]+\))([dhm]))");
    std::string filled;
    auto rest = text.begin();
    for (std::sregex_iterator found(text.begin(), text.end(), date), end; found != end; ++found) {
        const std::smatch& match = *found;
        sys_seconds moment = match[2] == "now" ? time.now : time.today;
        long long stretch = 0;
        if (match[3].matched) {
            const days length(std::stoll(match[4]));
            // Whole division rounds down to the start of the stretch. For "@today/7d" on 17
            // January 2024, 16 days / 7 = 2, so the moment becomes 15 January. With "now" the time
            // of day is dropped too.
            stretch = (moment - firstDay) / length;
            moment = firstDay + stretch * length;
        }
        const std::string shifts = match[5];
        for (std::sregex_iterator one(shifts.begin(), shifts.end(), shift); one != end; ++one) {
            // Shifts add up from left to right. In stretch 2, "+(0|70|21)m" adds 21 minutes;
            // without a "/" the stretch is 0 and a list gives its first number.
            const seconds by = CountOf((*one)[2], stretch) * UnitOf(*(*one)[3].first);
            moment += (*one)[1] == "-" ? -by : by;
        }
        std::string written = DateText(moment);
        // "@@" asks for "2024-01-15 00:00:00", with a space in place of the "T".
        if (match[1] == "@@") written[written.find('T')] = ' ';
        filled.append(rest, match[0].first).append(written);
        rest = match[0].second;
    }
    return filled.append(rest, text.end());
}
