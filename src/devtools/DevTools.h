// What developers can do to the running game: any state of any feature, at once. Only development builds hold this
// floor. The key F1 opens the screen, on the map and in a level; on a phone the link islesofletters://cheats does.
//
// A tool is a line in one of the tables of tools/:
//
//     {"Five suns", [] { SunChestManager::IncrementSunChestBy(5); }, "powerUpIcon_sunchest"},
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Image.h"

struct DevTool {
    std::string name;                // scripts tap it by this
    std::function<void()> run = {};  // none: a heading over those that follow
    Image picture = {};
    std::string destroys = {};  // what is lost for good: asks before
    bool leaves = false;        // what it does is seen in the game: closes the tools
};

struct DevToolGroup {
    // The scene PublisherTest has the publisher's library and no game around it.
    enum class Place { Anywhere, Game, Map, Level };

    std::string_view name;
    Image picture;
    std::vector<DevTool> (*tools)() = nullptr;  // as things stand when they are shown
    Place place = Place::Game;
    const char* page = nullptr;  // a template, in place of tools or behind them
};

namespace DevTools {

extern const std::vector<DevToolGroup> groups;

// Those that have all words in their name, their heading or that of the group, under their headings.
std::vector<DevTool> Matching(const DevToolGroup& group, std::string_view words);

// In tools/, a file each.
std::vector<DevTool> FeatureTools();
std::vector<DevTool> ScreenTools();
std::vector<DevTool> FriendTools();
std::vector<DevTool> ItemTools();
std::vector<DevTool> JourneyTools();
std::vector<DevTool> BoardTools();
std::vector<DevTool> EventTools();
std::vector<DevTool> CrewTools();
std::vector<DevTool> ShopTools();
std::vector<DevTool> TestShopTools();
std::vector<DevTool> LeagueTools();
std::vector<DevTool> MatchTools();
std::vector<DevTool> MessageTools();
std::vector<DevTool> ServerTools();
std::vector<DevTool> PublisherTools();

}  // namespace DevTools
