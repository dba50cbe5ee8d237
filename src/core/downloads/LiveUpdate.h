// Newer versions of data files that come with the game: levels, dictionaries, currency rates. The game server tells the
// newest version of a set, the content network has its file, and what a consumer could use is kept for later starts.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/downloads/ILiveUpdateable.h"

class Component;

struct LiveUpdateCheck {
    std::string name;               // of the set on both servers: "Dictionaries/English"
    std::string dataFormatVersion;  // that the consumer reads
    int defaultLocalVersion = 0;    // that comes with the game
    std::function<void()> onUpdateStarted = {};
    std::function<void(float)> onUpdateProgress = {};
    std::function<void(bool)> onComplete = {};  // whether the consumer got data that it will get again next time
};

namespace LiveUpdate {

// Runs as routines of the owner, which the consumer must outlive. Without a newer version the consumer gets the one
// that an earlier run has kept.
void CheckForDataUpdate(Component& owner, ILiveUpdateable& consumer, LiveUpdateCheck check);

// Whether an earlier run has kept one that is worth more than what comes with the game.
bool HasCachedDataUpdate(std::string_view name, std::string_view dataFormatVersion, int defaultLocalVersion);

int GetLocalDataVersion(std::string_view name, std::string_view dataFormatVersion, int defaultLocalVersion);
void SetLocalDataVersion(std::string_view name, std::string_view dataFormatVersion, int version);

std::string GetDataFileName(std::string_view name, std::string_view dataFormatVersion, int version);
std::string GetDataUpdateCacheFolder(std::string_view name);
// Where the newest one lies that an earlier run has kept, if any.
std::string GetCachedFile(std::string_view name, std::string_view dataFormatVersion, int defaultLocalVersion);

}  // namespace LiveUpdate
