/*
 * Asks for the scores of a player and friends on one leaderboard and reads the rows in the order
 * in which the server sends them. ReadUser and ReadScore also serve the readers of challenges and
 * single scores.
 */
#include "social/questions/LoadScores.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "social/questions/ReadScore.h"

// The id has to be a string: a missing one or a number throws. The names may be missing.
User ReadUser(const Json& json) {
    return {json.at("id").get<std::string>(), json.value("name", ""), json.value("surname", "")};
}

Score ReadScore(const Json& json) {
    return {.user = ReadUser(json.at("user")), .score = json.value("score", -1), .rank = json.value("rank", -1)};
}

static std::optional<std::vector<Score>> ReadScores(const std::string& body) {
    std::vector<Score> scores;
    const Json rows = ParseJson(body);
    // Nothing means failure, an empty list that nobody has a score: the ranking panel shows the
    // two differently.
    if (!rows.is_array()) return {};
    for (const Json& row : rows) scores.push_back(ReadScore(row));
    return scores;
}

Question<std::vector<Score>> LoadScores(const std::string& facebookId, const std::string& friendIds, int leaderboard,
                                        int topRanks, int ranksAbove, int ranksBelow) {
    return {.page = DbScript("LoadFriendsScores.php"),
            .fields = {{"facebookId", facebookId},
                       {"friendIds", friendIds},
                       {"leaderboardName", Text(leaderboard)},
                       {"topRanksLimit", Text(topRanks)},
                       {"topFlankingRanksLimit", Text(ranksAbove)},
                       {"bottomFlankingRanksLimit", Text(ranksBelow)}},
            .read = ReadScores};
}
