// The leagues at the game server: which one is the player's, who is in it, and how it ended for the player.
#pragma once

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "social/questions/Scripts.h"

struct EventLeaderboardScore {
    std::string userId;  // at the game server
    int data = 0;        // letters
    std::string fbId;    // at the social network; may be empty, as the name
    std::string name;
};

// Ids are long; messages, and the pages of a server in trouble, aren't ids.
inline bool IsLeaderboardId(const std::string& text) {
    return text.size() >= 100 && text.find_first_of(" \t\r\n<") == text.npos;
}

inline Question<std::string> GetEventLeaderboardId(const std::string& userId, const std::string& league) {
    return {.page = DbScript("GetEventLeaderboardId.php"),
            .fields = {{"userId", userId}, {"league", league}},
            .read = [](const std::string& body) { return IsLeaderboardId(body) ? std::optional(body) : std::nullopt; }};
}

// The most letters first.
inline Question<std::vector<EventLeaderboardScore>> GetEventLeaderboardScores(const std::string& leaderboardId) {
    return {.page = DbScript("GetEventLeaderboardScores.php"),
            .fields = {{"leaderboardId", leaderboardId}},
            .read = [](const std::string& body) {
                std::optional<std::vector<EventLeaderboardScore>> scores;
                const Json rows = ParseJson(body);
                if (!rows.is_array()) return scores;
                scores.emplace();
                for (const Json& row : rows) {
                    scores->push_back({row.at("userId").get<std::string>(), row.value("data", 0), row.value("fbId", ""),
                                       row.value("name", "")});
                }
                return scores;
            }};
}

inline Question<std::string> IncrementEventLeaderboardProgress(const std::string& userId, int letters) {
    return {.page = DbScript("IncrementEventLeaderboardProgress.php"),
            .fields = {{"userId", userId}, {"delta", Text(letters)}},
            .isSigned = true,
            .read = ReadText};
}

// The player's place in a league that is over; 0 where there is none, or the game has dealt with it.
inline Question<int> CheckForEventLeaderboardRewards(const std::string& userId) {
    return {
        .page = DbScript("CheckForEventLeaderboardRewards.php"), .fields = {{"userId", userId}}, .read = ReadNumber};
}

inline Question<std::string> ResetEventLeaderboardLastPos(const std::string& userId) {
    return {.page = DbScript("ResetEventLeaderboardLastPos.php"),
            .fields = {{"userId", userId}},
            .read = [](const std::string& body) {
                return body.find('<') == body.npos ? std::optional(body)
                                                   : std::nullopt;  // no page of a server in trouble
            }};
}
