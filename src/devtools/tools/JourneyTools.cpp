// How far the player is, and which map shows.
#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "levels/MapArithmetic.h"
#include "levels/MapStatus.h"
#include "map/MapSync.h"
#include "map/MapViewManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/levels/LevelsManager.h"

namespace {

// In the words of a server that knows of a longer journey. One that is longer already stays.
void WinUntil(int levels) {
    MapStatusData journey;
    // Players count levels from 1 and the index from 0, hence the -1. The clamp comes first, so 0
    // or less means level 1 and a number too high means the last level.
    const int nodes =
        MapArithmetic::GetLeaderBoardIdForLevelIndex(std::clamp(levels, 1, GameConstants::NUM_OF_LEVELS) - 1);
    // The bound is the node of the last level itself and not a count, so it is included.
    for (int node = 0; node <= nodes; ++node) {
        const int level = MapArithmetic::GetLevelNumberForMapNodeIndex(node);
        // The scores stand in the order of the nodes, so a node without a level needs an entry too
        // and gets 3. A level gets its gold threshold: number 12 is read with index 11.
        journey.myScores.push_back(level < 1 ? 3 : LevelsManager::Instance().GetLevel(level - 1).goldThreshold);
    }
    MapSync::Instance()->OnMapResponse(journey.Write());
    CheatsManager::Instance()->Say("Won until level ", levels);
}

void WinUntilNumber() {
    if (const auto number = CheatsManager::Instance()->Number()) WinUntil(*number);
}

// Whichever it is, with its story where it has one.
void PlayLevel(int level) {
    const int node =
        MapArithmetic::GetLeaderBoardIdForLevelIndex(std::clamp(level, 1, GameConstants::NUM_OF_LEVELS) - 1);
    // The level must be selected before the message, which doesn't say which one to play.
    LevelLauncher::Instance()->SelectLevel(node);
    NotificationCenter::Post(NotificationType::PlayLevelButtonClicked);
}

void PlayLevelOfNumber() {
    if (const auto number = CheatsManager::Instance()->Number()) PlayLevel(*number);
}

// Only the upper end is limited here; the buttons count from 1.
void GoToMap(int map) { MapViewManager::Instance()->ShowMap(std::min(map, GameConstants::NUMBER_OF_MAPS)); }

// Clears what is stored but doesn't reset the managers that are running, hence the advice to start
// the game again.
void ForgetAll() {
    QXPrefs::DeleteAll();
    QXPrefs::Save();
    CheatsManager::Instance()->Say("Start the game again: its first day begins");
}

}  // namespace

std::vector<DevTool> DevTools::JourneyTools() {
    std::vector<DevTool> tools = {
        {"Play level (number)", PlayLevelOfNumber, "iconPlay", {}, true},
        {"Win until level (number)", WinUntilNumber, "iconTrophy"},
        {"Win all levels", [] { WinUntil(GameConstants::NUM_OF_LEVELS); }, "iconTrophy"},
        {"Forget everything", ForgetAll, "iconCross",
         "Levels, coins, items: all that this device knows of the player."},
    };
    tools.push_back({"Maps"});
    for (int map = 1; map <= GameConstants::NUMBER_OF_MAPS; ++map) {
        tools.push_back({Text("Map ", map), [map] { GoToMap(map); }, "iconMap"});
    }
    tools.push_back({"Stories"});
    // The numbers must rise, since the loop ends at the first one beyond the last level: with 700
    // levels, 1, 211 and 601 get a button.
    for (const int level : {1, 211, 601, 1001}) {
        if (level > GameConstants::NUM_OF_LEVELS) break;
        tools.push_back({Text("Before level ", level), [level] { PlayLevel(level); }, "iconVideo", {}, true});
    }
    return tools;
}
