/*
 * Builds the questions that set a challenge, add its participants, report a score to it and load
 * challenges back, and turns the JSON answers into the types of the header. Each function only
 * fills in a Question: its read function gets the body of the answer later. The three that tell
 * the server something are signed, the two that load aren't.
 */
#include "social/questions/Challenges.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "social/questions/ReadScore.h"

namespace {

// -1 is how the server refuses.
std::optional<int> ReadConsent(const std::string& body) {
    // Turns the refusal into nothing, so that whoever asked can't take -1 for the number of a
    // challenge; 17 stays 17.
    const std::optional<int> number = ReadNumber(body);
    return number == -1 ? std::nullopt : number;
}

// The id and the user must be there, as at() throws without them. The flag comes as a number: 1 is
// open, 0 or a missing field is not.
Challenge ReadChallenge(const Json& json) {
    return {.id = json.at("id").get<int>(),
            .user = ReadUser(json.at("user")),
            .gameData = json.value("gameData", ""),
            .isOpen = json.value("isOpen", 0) != 0};
}

std::optional<std::vector<ChallengeResult>> ReadResults(const std::string& body) {
    const Json rows = ParseJson(body);
    // Anything but an array is no answer at all, while an empty array gives an empty list.
    if (!rows.is_array()) return {};
    std::vector<ChallengeResult> results;
    for (const Json& row : rows) {
        // The reference holds for the inner loop because the vector grows only with the next row.
        ChallengeResult& result = results.emplace_back(ChallengeResult{ReadChallenge(row.at("challenge")), {}});
        for (const Json& score : row.at("scores")) result.scores.push_back(ReadScore(score));
    }
    return results;
}

}  // namespace

Question<int> RegisterChallenge(const std::string& userId, int score, const std::string& gameData) {
    return {.page = DbScript("RegisterChallenge.php"),
            .fields = {{"userId", userId}, {"score", Text(score)}, {"gameData", gameData}},
            .isSigned = true,
            .read = ReadConsent};
}

Question<int> RegisterChallengeParticipants(const std::vector<User>& users, int challengeId) {
    Json list = Json::array();
    for (const User& user : users) list.push_back({{"id", user.id}, {"name", user.name}, {"surname", user.surname}});
    return {.page = DbScript("RegisterChallengeParticipants.php"),
            .fields = {{"users", JsonText(list)}, {"challengeId", Text(challengeId)}},
            .isSigned = true,
            .read = ReadConsent};
}

Question<int> ReportChallengeScore(const std::string& userId, int challengeId, int score) {
    return {.page = DbScript("ReportChallengeScore.php"),
            .fields = {{"challengeId", Text(challengeId)}, {"userId", userId}, {"score", Text(score)}},
            .isSigned = true,
            .read = ReadNumber};
}

Question<Challenge> LoadChallenge(int challengeId) {
    return {.page = DbScript("LoadChallenge.php"),
            .fields = {{"challengeId", Text(challengeId)}},
            .read = [](const std::string& body) { return std::optional(ReadChallenge(ParseJson(body))); }};
}

Question<std::vector<ChallengeResult>> LoadChallengeResults(const std::string& userId, int limit) {
    return {.page = DbScript("LoadChallengeResults.php"),
            .fields = {{"userId", userId}, {"limit", Text(limit)}},
            .read = ReadResults};
}
