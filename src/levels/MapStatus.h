// Where a player stands on the maps, as the game server tells it and as the device remembers it.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct FriendMapPosition {
    std::string id;  // on the game server
    std::string facebookId;
    int level = 0;  // node of the last score; the friend stands on the next one
    friend bool operator==(const FriendMapPosition&, const FriendMapPosition&) = default;
};

struct MapStatusData {
    std::vector<int> myScores;  // best score by node
    std::vector<FriendMapPosition> friends;

    // Nothing where the text is no map state.
    static std::optional<MapStatusData> Read(std::string_view json);
    std::string Write() const;

    friend bool operator==(const MapStatusData&, const MapStatusData&) = default;
};

// The best score that this device knows of a node.
using BestScoreOfNode = std::function<int(int node)>;

// What to do with a state that the server sent.
struct ServerAnswer {
    bool isStale = false;             // it knows fewer nodes than this device: keep the cached state
    std::vector<int> nodesToSubmit;   // the device's score is better
    std::vector<int> nodesToRecount;  // the server's score is better: their stars follow it
    MapStatusData joined = {};        // what both know together, to be remembered
};
ServerAnswer CompareWithServer(const MapStatusData& server, const MapStatusData& cached, const BestScoreOfNode& best);
