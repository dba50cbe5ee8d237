/*
 * Puts the scripts of the game server on the DevServer and checks requests before a page sees
 * them. Tables tell the name, the fields and the page of each script, and AddGameServerPages makes
 * an address of each entry. A request then goes through Answer: first the hash if the script is
 * signed, then the fields, then the page. All handlers share one DeskWorld, so what one script
 * changes the next one finds.
 */
#include "tools/devserver/gameserver/GameServer.h"

#include <span>

#include "engine/base/Text.h"
#include "tools/devserver/gameserver/RequestHash.h"

namespace {

using namespace GameServerPages;

// A "?" behind a field: it may be absent. A signed script has a hash over its fields behind them.
struct Script {
    // Without folder and ".php", which AddGameServerPages puts around it.
    std::string_view name;
    // In the order in which they have to be sent. The hash of a signed script isn't listed.
    std::vector<std::string_view> fields;
    bool isSigned = false;
    // Called only once hash and fields have passed, so a page needn't check that its fields were
    // sent, apart from those with a "?". What is in them is still for the page to check.
    DevReply (*page)(DeskWorld& world, const DevRequest& request);
};

// The tables have to last as long as the program, since handlers keep references to their entries.
// A new script needs a line here and its page in GameServer.h.
const Script dbScripts[] = {
    {"RegisterUser_Mod", {"deviceId", "accessToken?"}, false, RegisterUser},
    {"UpdateLanguage", {"userId", "language"}, false, UpdateLanguage},
    {"UpdateEmail", {"userId", "email"}, false, UpdateEmail},
    {"ReportScore", {"userId", "score", "leaderboardName", "replayData"}, true, ReportScore},
    {"UploadOfflineScores", {"userId", "scores", "leaderboardNames"}, true, UploadOfflineScores},
    {"LoadFriendsScores",
     {"facebookId", "friendIds", "leaderboardName", "topRanksLimit", "topFlankingRanksLimit",
      "bottomFlankingRanksLimit"},
     false,
     LoadFriendsScores},
    {"LoadMapStatus", {"t", "userId", "friendIds"}, false, LoadMapStatus},
    {"UpdateOnlineStatus", {"userId", "friendIds"}, false, UpdateOnlineStatus},
    {"InstallDate", {"userId"}, true, InstallDate},
    {"SetName", {"userId", "name"}, true, SetName},
    {"ResetFbId", {"userId"}, true, ResetFbId},
    {"SetCrmId", {"userId", "crmId"}, true, SetCrmId},
    {"GetRandomOnlinePlayer", {"userId", "leaderboardName?"}, false, GetRandomOnlinePlayer},
    {"ReportWords", {"from?", "language", "words"}, false, ReportWords},
    {"IncrementEventLeaderboardProgress", {"userId", "delta"}, true, IncrementEventLeaderboardProgress},
    {"GetEventLeaderboardId", {"userId", "league"}, false, GetEventLeaderboardId},
    {"GetEventLeaderboardScores", {"leaderboardId"}, false, GetEventLeaderboardScores},
    {"CheckForEventLeaderboardRewards", {"userId"}, false, CheckForEventLeaderboardRewards},
    {"ResetEventLeaderboardLastPos", {"userId"}, false, ResetEventLeaderboardLastPos},
    {"LoadUser", {"userId"}, false, LoadUser},
    {"LoadScore", {"userId", "leaderboardName"}, false, LoadScore},
    {"LoadLeaderboards", {}, false, LoadLeaderboards},
    {"RegisterChallenge", {"userId", "score", "gameData"}, true, RegisterChallenge},
    {"RegisterChallengeParticipants", {"users", "challengeId"}, true, RegisterChallengeParticipants},
    {"ReportChallengeScore", {"challengeId", "userId", "score"}, true, ReportChallengeScore},
    {"LoadChallenge", {"challengeId"}, false, LoadChallenge},
    {"LoadChallengeResults", {"userId", "limit"}, false, LoadChallengeResults},
    {"CreateInvite", {"userId", "opponentUserId", "data"}, true, CreateInvite},
    {"DeleteInvite", {"userId", "inviteId"}, true, DeleteInvite},
    {"CreateGift", {"userId", "currency"}, true, CreateGift},
    {"__DeleteUser", {"userId"}, true, DeleteUser},
    {"CreateLoadTestUsers", {"startIndex", "count"}, false, CreateLoadTestUsers},
};
const Script fbScripts[] = {{"ReportFbScore", {"userId", "score"}, true, ReportFbScore}};
const Script paymentScripts[] = {{"GetProducts", {"productIds"}, false, GetProducts},
                                 {"CreatePayment", {"accessToken", "productId"}, false, CreatePayment},
                                 {"ProcessPayment", {"accessToken", "fbPaymentId"}, false, ProcessPayment},
                                 {"GetPendingPayments", {"accessToken"}, false, GetPendingPayments},
                                 {"GetNonConsumablePayments", {"accessToken"}, false, GetNonConsumablePayments}};
// SubmitScore lists its hash as a plain field and isn't signed here: it is made over the sum of
// userId and score, and the page checks it by itself.
const Script rootScripts[] = {{"serverTime", {}, false, ServerTime},
                              {"ip", {}, false, Ip},
                              {"version", {"platform", "client", "language"}, false, Version},
                              {"SubmitScore", {"userId", "score", "hash"}, false, SubmitScore},
                              {"GetScoreById", {"userId"}, false, GetScoreById},
                              {"GetScores", {}, false, GetScores}};

// Goes through both lists side by side; `next` is the first sent field that hasn't been matched.
// ReportWords accepts "language, words" as well as "from, language, words", but not "words,
// language".
bool HasFieldsOf(const Script& script, const HttpFields& sent) {
    std::size_t next = 0;
    for (std::string_view field : script.fields) {
        const bool mayBeAbsent = field.ends_with('?');
        // The mark has to go before names are compared. `field` is a copy, so the table keeps it.
        if (mayBeAbsent) field.remove_suffix(1);
        if (next < sent.size() && sent[next].name == field) {
            ++next;
        } else if (!mayBeAbsent) {
            return false;
        }
    }
    // Anything left over is a field that the script doesn't know, or one in the wrong place.
    return next == sent.size();
}

DevReply Answer(const Script& script, DeskWorld& world, const DevRequest& request) {
    // A copy, as the hash is taken off it below while the page gets the request whole.
    HttpFields sent = request.inOrder;
    if (script.isSigned) {
        // A hash counts only as the last field; anywhere else it is treated as missing.
        const bool hasHash = !sent.empty() && sent.back().name == "hash";
        const std::string hash = hasHash ? sent.back().value : "";
        // It has to go before both checks: it isn't part of what it signs, and HasFieldsOf would
        // take it for one field too many.
        if (hasHash) sent.pop_back();
        if (hash != RequestHash(sent, world.key)) return {.status = 403, .body = "Not genuine", .note = "wrong hash"};
    }
    // Comes after the hash, so a signed request with both wrong gets 403 and not 400.
    if (!HasFieldsOf(script, sent)) return {.status = 400, .body = "Other fields are asked", .note = "wrong fields"};
    DevReply reply = script.page(world, request);
    // Puts the mark before the page's own note, as in "signed, nobody has this id".
    if (script.isSigned) reply.note = "signed" + (reply.note.empty() ? "" : ", " + reply.note);
    return reply;
}

}  // namespace

void AddGameServerPages(DevServer& server, const std::shared_ptr<DeskWorld>& world) {
    const auto add = [&](std::string_view folder, std::span<const Script> scripts) {
        for (const Script& script : scripts) {
            // `script` is an entry of a static table, so a reference to it outlasts this loop.
            // `world` is copied, so each handler keeps the world alive. The address becomes, for
            // instance, "/SocialPlatform/DbScripts_2_15/LoadUser.php".
            server.Add(Text(folder, script.name, ".php"),
                       [&script, world](const DevRequest& request) { return Answer(script, *world, request); });
        }
    };
    add("/", rootScripts);
    add("/SocialPlatform/DbScripts_2_15/", dbScripts);
    add("/SocialPlatform/FbScripts_1_34/", fbScripts);
    add("/SocialPlatform/FacebookPayments_1_0/", paymentScripts);
}
