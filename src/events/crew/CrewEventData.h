// A crew that collects letters together, for some days; then the next crew comes. A calendar gives them their themes.
// The remote group "Crew Event" tells all that. All its dates are read on the device's own clock.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/time/Windows.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Geometry.h"
#include "ports/RewardChest.h"

enum class EventType { regular, season, specific };

template <>
inline constexpr EnumMember<EventType> enumMembers<EventType>[] = {
    {EventType::regular, "regular"}, {EventType::season, "season"}, {EventType::specific, "specific"}};

// What the crew's letters look like, and what they are called: crewEvent.collectables.letters.NAME.
enum class EventLetter {
    regular,
    winter,
    spring,
    summer,
    fall,
    lunar_new_year,
    valentines_day,
    women_day,
    easter,
    labor_day,
    independence_day,
    olympic_games,
    back_to_school,
    halloween,
    thanksgiving,
    winter_holidays,
    stpatrick
};

template <>
inline constexpr EnumMember<EventLetter> enumMembers<EventLetter>[] = {
    {EventLetter::regular, "regular"},
    {EventLetter::winter, "winter"},
    {EventLetter::spring, "spring"},
    {EventLetter::summer, "summer"},
    {EventLetter::fall, "fall"},
    {EventLetter::lunar_new_year, "lunar_new_year"},
    {EventLetter::valentines_day, "valentines_day"},
    {EventLetter::women_day, "women_day"},
    {EventLetter::easter, "easter"},
    {EventLetter::labor_day, "labor_day"},
    {EventLetter::independence_day, "independence_day"},
    {EventLetter::olympic_games, "olympic_games"},
    {EventLetter::back_to_school, "back_to_school"},
    {EventLetter::halloween, "halloween"},
    {EventLetter::thanksgiving, "thanksgiving"},
    {EventLetter::winter_holidays, "winter_holidays"},
    {EventLetter::stpatrick, "stpatrick"}};

struct TileColors {
    std::array<Color, 2> colors;  // from top to bottom
    const char* pieces;           // the picture of which a letter breaks into many
};
TileColors ColorsOf(EventLetter theme);

struct CrewEventData {
    struct CalendarEvent {
        TimeWindow window;
        EventType type = EventType::regular;
        EventLetter Letter_variation = EventLetter::regular;
    };
    // How one of the made-up crew-mates keeps up with the player.
    struct Behavior {
        int first_day_letter_min = 0;
        int first_day_letter_max = 0;
        int percentage = 0;      // of the player's letters
        int cooldown = 0;        // minutes from one catch to the next
        int badge_cooldown = 0;  // minutes from one medal for the player to the next
    };

    std::chrono::days duration{0};
    std::vector<CalendarEvent> calendar;
    int min_level = 0;
    int badge_cooldown = 0;  // seconds until the player can give the same crew-mate another medal
    int max_badges = 0;      // one more opens the chest for them
    std::vector<int> milestones;
    int simultanous_letters = 0;  // on the board
    int first_attempt_bonus_letters = 0;
    std::array<std::vector<ChestPrizeData>, 3> chests;
    std::vector<ChestPrizeData> badgeChest;
    std::vector<Behavior> bots_behavior;

    static CrewEventData ParseFromDynamicData();  // throws where no crew can live on what it says

    TimeWindow Iteration(Moment now) const;
    CalendarEvent getCurrentEvent(Moment now) const;
    CalendarEvent getNextEvent(Moment now) const;

  private:
    const CalendarEvent& DefaultEvent() const;
    const CalendarEvent& EventAt(Moment now) const;
};
