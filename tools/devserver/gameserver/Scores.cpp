// Scores that arrive. An integer says that they are taken.
#include <charconv>

#include "engine/base/Text.h"
#include "tools/devserver/gameserver/GameServer.h"

namespace {

// Gives 0 for text that does not start with a number or does not fit an int. What follows the
// digits is ignored: "12x" is 12.
int ToNumber(const std::string& text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

DevReply GameServerPages::ReportScore(DeskWorld& world, const DevRequest& request) {
    const int board = request.Number("leaderboardName");
    const bool isTaken = world.TakeScore(request.Field("userId"), board, request.Number("score"));
    return {.body = isTaken ? "1" : "Nobody has this id"};
}

DevReply GameServerPages::UploadOfflineScores(DeskWorld& world, const DevRequest& request) {
    const std::vector<std::string> scores = request.List("scores");
    const std::vector<std::string> boards = request.List("leaderboardNames");
    // Checked before any score is taken, so that one index serves both lists.
    if (scores.size() != boards.size()) return {.body = "The lists differ in length"};
    for (std::size_t i = 0; i < scores.size(); ++i) {
        // Ends at the first score that is refused; those before it in the list have already been
        // handed to the world.
        if (!world.TakeScore(request.Field("userId"), ToNumber(boards[i]), ToNumber(scores[i]))) {
            return {.body = "Nobody has this id"};
        }
    }
    // How many were sent: three scores answer "3", and empty lists "0".
    return {.body = Text(scores.size())};
}

// The social network's own list, which nobody here reads.
DevReply GameServerPages::ReportFbScore(DeskWorld&, const DevRequest&) { return {.body = "OK"}; }
