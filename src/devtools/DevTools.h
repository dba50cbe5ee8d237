// What developers can do to the running game: any state of any feature, at once. Only development builds hold this
// floor. The key F1 opens the screen, on the map and in a level; on a phone the link islesofletters://cheats does.
//
// A tool is a line in one of the tables of tools/:
//
//     {"Five suns", [] { SunChestManager::IncrementSunChestBy(5); }, .picture = "powerUpIcon_sunchest"},
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Image.h"

struct DevTool {
    std::string name;  // scripts tap it by this
    std::function<void()> run;
    Image picture = {};
    std::string destroys = {};  // what is lost for good: asks before
};

struct DevToolGroup {
    enum class Place { Anywhere, Map, Level };

    std::string_view name;
    std::vector<DevTool> (*tools)();  // as things stand when the group is opened
    Place place = Place::Anywhere;
};

namespace DevTools {

extern const std::vector<DevToolGroup> groups;

// In tools/, a file each.
std::vector<DevTool> FeatureTools();
std::vector<DevTool> ItemTools();
std::vector<DevTool> JourneyTools();
std::vector<DevTool> BoardTools();
std::vector<DevTool> EventTools();
std::vector<DevTool> CrewTools();
std::vector<DevTool> ShopTools();
std::vector<DevTool> MessageTools();
std::vector<DevTool> ServerTools();
std::vector<DevTool> PublisherTools();

}  // namespace DevTools
