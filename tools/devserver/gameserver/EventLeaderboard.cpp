// The leagues of the letter rush. Thirty players share one for half a week; where the desk has fewer, made-up ones
// join. Who was in a league that is over has a place until the game says that it is known.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/gameserver/GameServer.h"

namespace {

constexpr std::size_t playersInLeague = 30;
// Half a week. Counted from a Monday at midnight UTC, periods begin on Mondays at 0:00 and
// Thursdays at 12:00 UTC.
constexpr std::chrono::hours length{84};
constexpr std::chrono::sys_days first = std::chrono::year(2018) / 7 / 30;

// A name and a period together make one league; the same name in the next period is another one.
struct League {
    std::string name;  // "goldLIVE"
    long long period = 0;
};

// A line of the table, for a real player or a made-up neighbour. Neighbours have no facebookId.
struct Row {
    std::string id;
    int letters = 0;
    std::string facebookId = {};
    std::string name = {};
};

// Whole periods since the first, as the division drops the rest: 100 hours after the start it is
// 1. A league is over when its period is smaller than this.
long long RunningPeriod(const DeskWorld& world) { return (world.now() - first) / length; }

// Ids of leagues are long, by which the game knows them from messages.
std::string IdOf(const League& league) { return Text(league.name, "-", league.period, "-", std::string(100, '.')); }

// The way back from IdOf: "goldLIVE-12-..." gives goldLIVE and 12, as atoll stops at the second
// dash. The dots are ignored. Without a dash the league has no name.
League LeagueOf(const std::string& id) {
    const std::size_t end = id.find('-');
    return end == id.npos ? League{} : League{id.substr(0, end), std::atoll(id.c_str() + end + 1)};
}

// They spell on through the whole period, each at a pace of their own.
void AddNeighbours(std::vector<Row>& rows, const League& league, const std::string& language, double share) {
    // Without the file there are no names, and so no neighbours. A language that isn't in it gets
    // the English ones.
    const Json names = ReadJson(Files::Read("tools/devserver/world/nicknames.json").value_or("{}"));
    const Json& known = names.contains(language) ? names[language] : names.value("English", Json::array());
    // Comes from the period alone, so each request for a league meets the same neighbours, and
    // another period starts elsewhere in the list of names.
    const auto start = static_cast<std::size_t>(league.period * 7);
    // The check for names also keeps the remainder below from dividing by zero.
    for (std::size_t i = 0; rows.size() < playersInLeague && !known.empty(); ++i) {
        // In period 0 the first two would end with 12 and 34 letters; halfway through they have 6
        // and 17.
        const auto letters = static_cast<int>(share * static_cast<double>(12 + 21 * i + (start + i * i) % 17));
        rows.push_back({Text("neighbour", i), letters, "", known[(start + i) % known.size()].get<std::string>()});
    }
}

// Real players go in before the neighbours, and the sort is stable, so a real player stands above
// a neighbour with as many letters.
std::vector<Row> RowsOf(const DeskWorld& world, const League& league) {
    std::vector<Row> rows;
    std::string language;  // of whoever looks at it: on a desk that is the same one
    for (const Player& one : world.Players()) {
        if (one.league != league.name || one.leaguePeriod != league.period) continue;
        language = one.language;
        rows.push_back({one.id, one.leagueLetters, one.facebookId, one.name});
    }
    const std::chrono::duration<double> played = world.now() - (first + league.period * length);
    // The part of the period that has passed: 42 hours give 0.5. At least 0.05 gives neighbours
    // something from the start. At most 1 freezes them once the league is over, so its places no
    // longer move because of them.
    AddNeighbours(rows, league, language, std::clamp(played / length, 0.05, 1.0));
    std::ranges::stable_sort(rows, std::greater(), &Row::letters);
    return rows;
}

}  // namespace

DevReply GameServerPages::IncrementEventLeaderboardProgress(DeskWorld& world, const DevRequest& request) {
    const long long running = RunningPeriod(world);
    world.ChangePlayer(request.Field("userId"), [&](Player& player) {
        // Letters for a league that is over are dropped, so its result stays as it was. A negative
        // delta counts as 0.
        if (player.leaguePeriod == running) player.leagueLetters += std::max(0, request.Number("delta"));
    });
    return {.body = "OK"};
}

// Joins the league asked for only if the player has none. Otherwise the answer is the league they
// are in, even one that is over, until ResetEventLeaderboardLastPos lets it go.
DevReply GameServerPages::GetEventLeaderboardId(DeskWorld& world, const DevRequest& request) {
    League league{request.Field("league"), RunningPeriod(world)};
    world.ChangePlayer(request.Field("userId"), [&](Player& player) {
        if (player.league.empty()) {
            player.league = league.name;
            player.leaguePeriod = league.period;
            player.leagueLetters = 0;
        }
        league.name = player.league;
        league.period = player.leaguePeriod;
    });
    return {.type = "text/plain", .body = IdOf(league)};
}

DevReply GameServerPages::GetEventLeaderboardScores(DeskWorld& world, const DevRequest& request) {
    Json rows = Json::array();
    for (const Row& row : RowsOf(world, LeagueOf(request.Field("leaderboardId")))) {
        rows.push_back({{"userId", row.id}, {"data", row.letters}, {"fbId", row.facebookId}, {"name", row.name}});
    }
    return {.type = "application/json", .body = JsonText(rows)};
}

DevReply GameServerPages::CheckForEventLeaderboardRewards(DeskWorld& world, const DevRequest& request) {
    const auto player = world.FindPlayer(request.Field("userId"));
    // "0" means that there is no place to tell: no such player, no league, or one that still runs.
    if (!player || player->league.empty() || player->leaguePeriod >= RunningPeriod(world)) return {.body = "0"};
    const std::vector<Row> rows = RowsOf(world, {player->league, player->leaguePeriod});
    // The index counts from 0 and places from 1. The player is among the rows, since RowsOf picks
    // by the same league and period.
    return {.body = Text(std::ranges::find(rows, player->id, &Row::id) - rows.begin() + 1)};
}

DevReply GameServerPages::ResetEventLeaderboardLastPos(DeskWorld& world, const DevRequest& request) {
    const long long running = RunningPeriod(world);
    world.ChangePlayer(request.Field("userId"), [&](Player& player) {
        // A running league is kept. Clearing the name is enough, as GetEventLeaderboardId sets
        // period and letters anew when the player joins again.
        if (player.leaguePeriod < running) player.league = {};
    });
    return {.body = "OK"};
}
