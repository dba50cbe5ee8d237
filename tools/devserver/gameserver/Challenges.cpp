// Scores that others are to beat, and invitations to a match. -1 refuses.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "tools/devserver/gameserver/DescribeUser.h"
#include "tools/devserver/gameserver/GameServer.h"

namespace {

// Points into world.challenges itself, so that what is changed through it stays in the world.
// Don't keep it while challenges are added. An unknown id gives nullptr, which each caller has to
// check.
ScoreChallenge* Find(DeskWorld& world, const DevRequest& request) {
    const auto found = std::ranges::find(world.challenges, request.Number("challengeId"), &ScoreChallenge::id);
    return found == world.challenges.end() ? nullptr : &*found;
}

// The players are whoever registered the challenge and those invited since, whether or not they
// have a score yet.
bool HasPlayer(const ScoreChallenge& challenge, const std::string& player) {
    return std::ranges::find(challenge.players, player) != challenge.players.end();
}

// A player who has been deleted since has an id and no name.
Json DescribePlayer(const DeskWorld& world, const std::string& id) {
    return DescribeUser(world, world.FindPlayer(id).value_or(Player{}), id);
}

// The first player is the one who registered the challenge. RegisterChallenge puts them there and
// others are only added behind, so front() has something to return.
Json Describe(const DeskWorld& world, const ScoreChallenge& challenge) {
    return {{"id", challenge.id},
            {"user", DescribePlayer(world, challenge.players.front())},
            {"gameData", challenge.gameData},
            {"isOpen", 1}};
}

// The scores are kept by player, so they are copied into a vector to be sorted by value. Equal
// scores get ranks of their own: 50, 50 and 30 are ranked 1, 2 and 3.
Json DescribeScores(const DeskWorld& world, const ScoreChallenge& challenge) {
    std::vector<std::pair<std::string, int>> scores(challenge.scores.begin(), challenge.scores.end());
    std::ranges::stable_sort(scores, std::greater(), &std::pair<std::string, int>::second);
    // An explicit array, so that no rows are written as [] and not as null.
    Json rows = Json::array();
    for (const auto& [player, score] : scores) {
        rows.push_back({{"user", DescribePlayer(world, player)}, {"score", score}, {"rank", rows.size() + 1}});
    }
    return rows;
}

}  // namespace

// Whoever registers is the first player and has the first score at once. The answer is the id that
// the other scripts take as challengeId.
DevReply GameServerPages::RegisterChallenge(DeskWorld& world, const DevRequest& request) {
    const std::string player = request.Field("userId");
    if (!world.FindPlayer(player)) return {.body = "-1", .note = "nobody has this id"};
    // Ids count from 1: with two challenges there, the next is 3. They stay unique only while no
    // challenge is taken out of the list.
    const int id = static_cast<int>(world.challenges.size()) + 1;
    world.challenges.push_back({.id = id,
                                .gameData = request.Field("gameData"),
                                .players = {player},
                                .scores = {{player, request.Number("score")}}});
    return {.body = Text(id)};
}

// Ids that nobody has and players who are in already are skipped without an error, so the same
// list can be sent twice. The answer counts all who are in except the one who registered, not just
// the new ones: one registered and two invited give "2".
DevReply GameServerPages::RegisterChallengeParticipants(DeskWorld& world, const DevRequest& request) {
    ScoreChallenge* challenge = Find(world, request);
    const Json users = ReadJson(request.Field("users"));
    if (!challenge || !users.is_array()) return {.body = "-1"};
    for (const Json& user : users) {
        const std::string id = user.value("id", "");
        if (world.FindPlayer(id) && !HasPlayer(*challenge, id)) challenge->players.push_back(id);
    }
    return {.body = Text(challenge->players.size() - 1)};
}

// Only the best is kept.
DevReply GameServerPages::ReportChallengeScore(DeskWorld& world, const DevRequest& request) {
    ScoreChallenge* challenge = Find(world, request);
    const std::string player = request.Field("userId");
    if (!challenge || !HasPlayer(*challenge, player)) return {.body = "Nobody has asked this player"};
    const int score = request.Number("score");
    // try_emplace stores a first score but leaves one that is there alone, and gives a reference
    // to it either way. With 40 stored, 30 changes nothing and 55 replaces it.
    int& best = challenge->scores.try_emplace(player, score).first->second;
    best = std::max(best, score);
    return {.body = "1"};
}

// The scores aren't part of this answer; they come with LoadChallengeResults.
DevReply GameServerPages::LoadChallenge(DeskWorld& world, const DevRequest& request) {
    const ScoreChallenge* challenge = Find(world, request);
    if (!challenge) return {.status = 404, .body = "There is no such challenge"};
    return {.type = "application/json", .body = JsonText(Describe(world, *challenge))};
}

// The latest first.
DevReply GameServerPages::LoadChallengeResults(DeskWorld& world, const DevRequest& request) {
    Json results = Json::array();
    // New challenges are added at the end, so going backwards gives the latest first. The limit
    // counts only what has been put in the answer, not the challenges of others that were passed
    // over.
    for (auto one = world.challenges.rbegin(); one != world.challenges.rend(); ++one) {
        if (std::ssize(results) >= request.Number("limit")) break;
        if (!HasPlayer(*one, request.Field("userId"))) continue;
        results.push_back({{"challenge", Describe(world, *one)}, {"scores", DescribeScores(world, *one)}});
    }
    return {.type = "application/json", .body = JsonText(results)};
}

DevReply GameServerPages::CreateInvite(DeskWorld& world, const DevRequest& request) {
    // Counts on from the last invitation, "i7" to "i8", and not from the size of the list: once i1
    // of three is deleted, size plus one would give i3 a second time.
    const std::string id = Text("i", world.invites.empty() ? 1 : std::stoi(world.invites.back().id.substr(1)) + 1);
    world.invites.push_back({id, request.Field("userId"), request.Field("opponentUserId"), request.Field("data")});
    return {.body = id};
}

// By whoever sent or got it.
DevReply GameServerPages::DeleteInvite(DeskWorld& world, const DevRequest& request) {
    const std::string player = request.Field("userId");
    const auto isIt = [&](const MatchInvite& one) {
        return one.id == request.Field("inviteId") && (one.from == player || one.to == player);
    };
    // erase_if tells how many went, and none is the failure. An id that exists but belongs to two
    // other players is answered like one that doesn't exist.
    return {.body = std::erase_if(world.invites, isIt) ? "OK" : "There is no such invitation"};
}
