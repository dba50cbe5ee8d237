#include "social/questions/LoadScores.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"

static std::optional<std::vector<Score>> Read(const std::string& body) {
    std::vector<Score> scores;
    const Json rows = Json::parse(body);
    if (!rows.is_array()) return {};
    for (const Json& row : rows) {
        const Json& user = row.at("user");
        scores.push_back({.user = {user.value("id", ""), user.value("name", ""), user.value("surname", "")},
                          .score = row.value("score", -1),
                          .rank = row.value("rank", -1)});
    }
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
            .read = Read};
}
