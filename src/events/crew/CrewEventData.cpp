/*
 * Reads the remote settings into a CrewEventData and tells which theme holds at a given moment.
 * ParseFromDynamicData gathers and checks the values and throws on what it can't use, so the
 * lookups below may rely on a regular row and the bots on four behaviours. Iteration counts
 * periods of equal length from the start of the default event; getCurrentEvent weighs the row that
 * EventAt finds against the number of that period.
 */
#include "events/crew/CrewEventData.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <ranges>
#include <stdexcept>

#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "player/inventory/Items.h"

namespace {

constexpr const char* group = "Crew Event";

template <class Value>
Value Get(std::string_view key) {
    return RemoteValues::Get<Value>(group, key);
}

void Need(bool holds, const char* what) {
    if (!holds) throw std::runtime_error(what);
}

// "joker_2, coins_5"
std::vector<ChestPrizeData> ReadChest(std::string_view key) {
    // "joker_2, coins_5" reaches ParsePrizes as "joker,2,coins,5".
    std::string list = Get<std::string>(key);
    std::erase(list, ' ');
    std::ranges::replace(list, '_', ',');
    std::vector<ChestPrizeData> prizes = Items::ParsePrizes(list);
    Need(!prizes.empty(), "a crew's chest is empty");
    return prizes;
}

// A row whose type or theme nobody knows is passed over, and so is one without dates.
std::vector<CrewEventData::CalendarEvent> ReadCalendar() {
    const auto date = [](const Json& row, const char* key) {
        // A missing key gives an empty text instead of an exception, so one incomplete row doesn't
        // stop the table.
        return RemoteValues::ParseDate(group, row.value(key, ""));
    };
    std::vector<CrewEventData::CalendarEvent> calendar;
    const Json table = ParseJson(Get<std::string>("dates_table"));
    // Without DataTables, at() throws, and the settings as a whole are refused.
    for (const Json& row : table.at("DataTables")) {
        const auto type = FromName<EventType>(row.value("type", ""));
        const auto theme = FromName<EventLetter>(row.value("id", ""));
        const auto start = date(row, "initial_date"), end = date(row, "end_date");
        if (type && theme && start && end) calendar.push_back({{.start = *start, .end = *end}, *type, *theme});
    }
    return calendar;
}

std::vector<CrewEventData::Behavior> ReadBehaviors() {
    const auto number = [](const Json& entry, const char* key) {
        // Numbers may stand in quotes or not. A missing key throws instead of passing for 0.
        const Json& value = entry.at(key);
        return value.is_string() ? RemoteValues::Parse<int>(value.get<std::string>()).value() : value.get<int>();
    };
    std::vector<CrewEventData::Behavior> behaviors;
    const Json table = ParseJson(Get<std::string>("bots_behavior"));
    for (const Json& entry : table.at("bots")) {
        behaviors.push_back({.first_day_letter_min = number(entry, "first_day_letter_min"),
                             .first_day_letter_max = number(entry, "first_day_letter_max"),
                             .percentage = number(entry, "percentage"),
                             .cooldown = number(entry, "cooldown"),
                             .badge_cooldown = number(entry, "badge_cooldown")});
        const CrewEventData::Behavior& behavior = behaviors.back();
        // updateBots draws below twice the minimum and FirstLetters from the span between both, so
        // neither range may be empty.
        Need(behavior.first_day_letter_min > 0 && behavior.first_day_letter_min <= behavior.first_day_letter_max,
             "a crew-mate begins with no letters");
    }
    return behaviors;
}

}  // namespace

TileColors ColorsOf(EventLetter theme) {
    const auto colors = [](std::uint32_t top, std::uint32_t bottom, const char* pieces) {
        return TileColors{{Color::FromHex(top), Color::FromHex(bottom)}, pieces};
    };
    // Without a default case a compiler can warn when a new theme has no colours.
    switch (theme) {
        case EventLetter::regular:
            return colors(0xff9fd0, 0xe0519f, "splinter");
        case EventLetter::winter:
            return colors(0xa8e4ff, 0x4a9be0, "iceShard");
        case EventLetter::spring:
            return colors(0xffc2dc, 0xe87aa8, "petal");
        case EventLetter::summer:
            return colors(0xffe06a, 0xf59a23, "starlet");
        case EventLetter::fall:
            return colors(0xffb45c, 0xc9582a, "leaflet");
        case EventLetter::lunar_new_year:
            return colors(0xff8068, 0xcf2f3a, "starlet");
        case EventLetter::valentines_day:
            return colors(0xff8fa8, 0xdb3562, "heartlet");
        case EventLetter::women_day:
            return colors(0xcfa6ff, 0x8650d8, "petal");
        case EventLetter::easter:
            return colors(0xfff08a, 0xe8b52c, "petal");
        case EventLetter::labor_day:
            return colors(0x8fe6c8, 0x2fa58a, "leaflet");
        case EventLetter::independence_day:
            return colors(0x8fb4ff, 0x3f62d6, "starlet");
        case EventLetter::olympic_games:
            return colors(0x7fdcf0, 0x2594c4, "starlet");
        case EventLetter::back_to_school:
            return colors(0xffd27a, 0xd98a2a, "splinter");
        case EventLetter::halloween:
            return colors(0xffa44a, 0xe0601a, "splinter");
        case EventLetter::thanksgiving:
            return colors(0xf0b070, 0xb0622c, "leaflet");
        case EventLetter::winter_holidays:
            return colors(0xe8a66c, 0xa85f34, "starlet");
        case EventLetter::stpatrick:
            return colors(0x9fe87a, 0x3f9f3f, "leaflet");
    }
    // Only a value outside the enumerators gets here; its pieces are null.
    return {};
}

CrewEventData CrewEventData::ParseFromDynamicData() {
    CrewEventData data{.duration = std::chrono::days(Get<int>("event_duration")),
                       .calendar = ReadCalendar(),
                       .min_level = Get<int>("min_level"),
                       .badge_cooldown = Get<int>("badge_cooldown"),
                       .max_badges = Get<int>("max_badges"),
                       .milestones = Items::ParseIntegers(Get<std::string>("milestones_letters")),
                       .simultanous_letters = Get<int>("simultanous_letters"),
                       .first_attempt_bonus_letters = Get<int>("first_attempt_bonus_letters"),
                       .chests = {ReadChest("chest1_reward"), ReadChest("chest2_reward"), ReadChest("chest3_reward")},
                       .badgeChest = ReadChest("badge_chest_contents"),
                       .bots_behavior = ReadBehaviors()};
    // Periods are laid end to end by this length.
    Need(data.duration.count() > 0, "a crew stays no day");
    // DefaultEvent takes the row it finds without a check, so one must exist.
    Need(std::ranges::count(data.calendar, EventType::regular, &CalendarEvent::type) > 0, "no crew for ordinary days");
    // NewCrew draws four different behaviours.
    Need(data.bots_behavior.size() >= 4, "too few crew-mates");
    // The first above zero and ascending order make all of them positive and the last one the
    // highest, which is what the bonus for a first try is measured against.
    Need(!data.milestones.empty() && data.milestones.front() > 0 && std::ranges::is_sorted(data.milestones),
         "no chests to reach");
    return data;
}

// The last of its kind holds.
const CrewEventData::CalendarEvent& CrewEventData::DefaultEvent() const {
    return *std::ranges::find(calendar.rbegin(), calendar.rend(), EventType::regular, &CalendarEvent::type);
}

// A running holiday comes before a season, wherever they stand in the table; within one type the
// later row wins. The reference points into calendar.
const CrewEventData::CalendarEvent& CrewEventData::EventAt(Moment now) const {
    for (const EventType type : {EventType::specific, EventType::season}) {
        for (const CalendarEvent& event : std::views::reverse(calendar)) {
            if (event.type == type && FixedWindow(now, event.window.start, event.window.end).isOn) return event;
        }
    }
    return DefaultEvent();
}

// The progress is stored by the number of this period, so a new start date or duration in the
// settings can move a player to another number.
TimeWindow CrewEventData::Iteration(Moment now) const {
    return RepeatingPeriod(now, DefaultEvent().window.start, duration);
}

// Seasons take turns with ordinary crews; a holiday comes before both.
CrewEventData::CalendarEvent CrewEventData::getCurrentEvent(Moment now) const {
    const CalendarEvent& event = EventAt(now);
    // Compared with 0, as an odd negative number leaves -1. With a season running, period 6 shows
    // the season and period 7 the default event.
    const bool isOrdinary = Iteration(now).number % 2 != 0;
    return event.type != EventType::specific && isOrdinary ? DefaultEvent() : event;
}

// One duration ahead is the same point in the following period, whose number has the other parity;
// a season now can thus give way to the default event.
CrewEventData::CalendarEvent CrewEventData::getNextEvent(Moment now) const { return getCurrentEvent(now + duration); }
