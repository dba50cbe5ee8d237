/*
 * Reads and writes the map state as JSON and settles where server and device differ. Reading is
 * lenient: only a missing list of scores makes it fail, while odd entries become 0 or empty text.
 * The comparison changes neither state; it returns the joined scores and the nodes that need work.
 */
#include "levels/MapStatus.h"

#include <limits>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "levels/MapArithmetic.h"

namespace {

int ToInt(const Json& json) {
    if (!json.is_number()) return 0;
    const double number = json.get<double>();
    constexpr int most = std::numeric_limits<int>::max();
    // Checked before the cast, because a double outside the range of int has no defined
    // conversion. Negative numbers become 0 and fractions are cut, 12.7 to 12.
    return number >= 0 && number <= most ? static_cast<int>(number) : 0;
}

std::string TextAt(const Json& json, const char* name) {
    auto found = json.find(name);
    return found != json.end() && found->is_string() ? found->get<std::string>() : std::string();
}

}  // namespace

std::optional<MapStatusData> MapStatusData::Read(std::string_view text) {
    const Json json = ReadJson(text);
    // The key is tested before it is read, since operator[] on a const object requires that it
    // exists.
    if (!json.is_object() || !json.contains("myScores") || !json["myScores"].is_array()) return {};
    MapStatusData status;
    for (const Json& score : json["myScores"]) status.myScores.push_back(ToInt(score));
    if (!json.contains("friends")) return status;
    for (const Json& known : json["friends"]) {
        if (known.is_object()) {
            status.friends.push_back(
                {TextAt(known, "id"), TextAt(known, "facebookId"), ToInt(known.value("level", Json()))});
        }
    }
    return status;
}

std::string MapStatusData::Write() const {
    Json json = {{"myScores", myScores}, {"friends", Json::array()}};
    for (const FriendMapPosition& known : friends) {
        json["friends"].push_back({{"id", known.id}, {"facebookId", known.facebookId}, {"level", known.level}});
    }
    return JsonText(json);
}

ServerAnswer CompareWithServer(const MapStatusData& server, const MapStatusData& cached, const BestScoreOfNode& best) {
    ServerAnswer answer;
    const int known = static_cast<int>(cached.myScores.size());
    answer.isStale = std::ssize(server.myScores) < known;
    answer.joined = answer.isStale ? cached : server;
    for (int node = 0; node < known; ++node) {
        // A stale answer has fewer scores than are known, so isStale must be tested before the
        // server's list is indexed; then all known nodes are submitted. Otherwise, with server
        // scores 300 and 900 against 450 and 700 here, node 0 is submitted, node 1 is recounted,
        // and joined holds 450 and 900.
        if (answer.isStale || server.myScores[node] < best(node)) {
            answer.nodesToSubmit.push_back(node);
            answer.joined.myScores[static_cast<std::size_t>(node)] = best(node);
        } else if (server.myScores[node] > best(node) && MapArithmetic::IsMapNodeALevel(node)) {
            answer.nodesToRecount.push_back(node);
        }
    }
    return answer;
}
