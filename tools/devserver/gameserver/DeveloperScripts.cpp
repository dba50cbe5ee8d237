// One key signs everything, and the same hash is good for several scripts. Those that give and take away therefore
// answer only where somebody has switched them on.
#include "engine/base/Text.h"
#include "tools/devserver/gameserver/GameServer.h"
#include "tools/devserver/gameserver/RequestHash.h"

static const DevReply switchedOff = {.status = 404, .body = "There is no such page", .note = "switched off"};

DevReply GameServerPages::CreateGift(DeskWorld& world, const DevRequest& request) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    const int coins = request.Number("currency");
    world.ChangePlayer(request.Field("userId"), [coins](Player& player) { player.gift += coins; });
    return {.body = "OK"};
}

DevReply GameServerPages::DeleteUser(DeskWorld& world, const DevRequest& request) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    world.DeletePlayer(request.Field("userId"));
    return {.body = "OK"};
}

// Those with an index that is there already aren't made again.
DevReply GameServerPages::CreateLoadTestUsers(DeskWorld& world, const DevRequest& request) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    const int first = request.Number("startIndex");
    const int made = world.AddLoadTestUsers(first, request.Number("count"));
    return {.body = Text(made), .note = Text("users from ", first, " on")};
}

// ---- a list of scores that no player sees

DevReply GameServerPages::SubmitScore(DeskWorld& world, const DevRequest& request) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    const int user = request.Number("userId");
    const int score = request.Number("score");
    if (request.Field("hash") != RequestHash({{"", Text(user + score)}}, world.key)) {
        return {.status = 403, .body = "Not genuine", .note = "wrong hash"};
    }
    world.SetSampleScore(user, score);
    return {.body = "OK"};
}

DevReply GameServerPages::GetScoreById(DeskWorld& world, const DevRequest& request) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    const auto scores = world.SampleScores();
    const auto found = scores.find(request.Number("userId"));
    return {.body = found == scores.end() ? "Nobody has this id" : Text(found->second)};
}

DevReply GameServerPages::GetScores(DeskWorld& world, const DevRequest&) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    std::string list;
    for (const auto& [user, score] : world.SampleScores()) list += Text(list.empty() ? "" : ", ", user, ": ", score);
    return {.body = list.empty() ? "Nobody has a score" : list};
}
