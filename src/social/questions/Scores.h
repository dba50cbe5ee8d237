// Scores on their way to the game server. A leaderboard has the number of its node on the map. Any number as an answer
// says that they are taken.
#pragma once

#include <map>

#include "social/questions/Scripts.h"

inline Question<int> ReportScore(const std::string& userId, int score, int leaderboard, const std::string& replayData) {
    return {.page = DbScript("ReportScore.php"),
            .fields = {{"userId", userId},
                       {"score", Text(score)},
                       {"leaderboardName", Text(leaderboard)},
                       {"replayData", replayData}},
            .isSigned = true,
            .read = ReadNumber};
}

// By leaderboard: two lists of equal length.
inline Question<int> UploadOfflineScores(const std::string& userId, const std::map<int, int>& scores) {
    std::string values;
    std::string leaderboards;
    for (const auto& [leaderboard, score] : scores) {
        values += Text(values.empty() ? "" : ",", score);
        leaderboards += Text(leaderboards.empty() ? "" : ",", leaderboard);
    }
    return {.page = DbScript("UploadOfflineScores.php"),
            .fields = {{"userId", userId}, {"scores", values}, {"leaderboardNames", leaderboards}},
            .isSigned = true,
            .read = ReadNumber};
}

// For the list that the social network keeps itself.
inline Question<std::string> ReportFbScore(const std::string& facebookId, int score) {
    return {.page = FbScript("ReportFbScore.php"),
            .fields = {{"userId", facebookId}, {"score", Text(score)}},
            .isSigned = true,
            .read = ReadText};
}
