// A row for each event and offer. Levels, the map, links and reminders go through the rows and know none by name; app/
// lists them in the order in which they are asked.
//
//     Feature SunChest() {
//         return {.name = "sunchest", .gain = [](const PlayedLevel& play) { return play.NewStars(); }, .earn = Fill};
//     }
#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "board/LevelStart.h"
#include "engine/draw/Image.h"
#include "play/launch/PlayedLevel.h"
#include "ports/AnalyticsPort.h"

// What fills while the player plays stands at one edge of the map, what ends at the other.
enum class MapSide { Fills, Ends };

// How a feature shows itself on the map.
struct MapSign {
    Image picture;
    std::string text = {};                               // a count, already in the player's language
    Image unit = {};                                     // of what: stands beside it
    std::optional<std::chrono::sys_seconds> until = {};  // in UTC: shown as the time left, in place of the text
    bool isToCollect = false;                            // something waits behind it
    std::optional<float> share = {};                     // of the way to its goal: a bar behind the text
    Image badge = {};                                    // on the picture's shoulder
    std::string badgeText = {};                          // "-30%"
    MapSide side = MapSide::Fills;
};

// A notification while the player is away: friendly words, in reading order (Localization::Get does that).
struct Reminder {
    std::chrono::sys_seconds when;  // in UTC
    std::string text;
    std::string title = {};     // without one it is news from the islands
    bool isDeadline = false;    // would be too late the morning after; nobody is woken up
    bool isForAnyHour = false;  // of that day: earlier it's as true
};

// An event that is on for a while, as the makers know it.
struct RunningEvent {
    std::string name;  // "letter rush"
    std::string id;
    std::chrono::sys_seconds start, end;
};

struct Feature {
    std::string_view name;                                  // also the word of its link
    std::function<void(LevelStart&)> join = {};             // fills in its part, nothing else: dialogs ask as well
    std::function<void(PlayedLevel&)> describe = {};        // what it collected, for counters, results and reports
    std::function<int(const PlayedLevel&)> gain = {};       // what a win brings it; kept from the last goal on
    std::function<void(int gain)> earn = {};                // takes that: stored together with the result
    std::function<void(const PlayedLevel&)> settle = {};    // won or lost: likewise
    std::function<std::vector<Collected>()> stake = {};     // what leaving now costs besides a life
    std::function<std::optional<MapSign>()> sign = {};      // its button; none while it is off
    std::function<void()> open = {};                        // a tap on the button, or its link
    std::function<void(int daysUnplayed)> greet = {};       // at each start and new day: queues its screen for news
    std::function<bool(int daysUnplayed)> offerToday = {};  // the same, in the order that the settings give
    std::function<std::vector<Reminder>()> remind = {};     // for the time away
    std::function<void(AnalyticsProperties&)> report = {};  // its part of the player's state
    std::function<std::optional<RunningEvent>()> running = {};
    std::function<Image()> levelMark = {};    // lies on the map where levels count for it; plain while it is off
    std::function<bool()> leadToLeague = {};  // from the cup below the map; false: it told why there is none yet
};

std::vector<Feature>& Features();

// Lets each feature that has the part do it: AskFeatures(&Feature::join, start).
template <class Part, class... Values>
void AskFeatures(Part Feature::*part, Values&... values) {
    for (const Feature& feature : Features()) {
        if (feature.*part) (feature.*part)(values...);
    }
}

// What the player would lose with the running level, besides a life.
std::vector<Collected> AllThatIsAtStake();
std::vector<RunningEvent> RunningEvents();
Image LevelMark();  // plain where no event has one
