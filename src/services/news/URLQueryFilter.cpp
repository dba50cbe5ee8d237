/*
 * Builds the query string for posts already launched, not yet expired, within the player's level
 * and meant for everybody or for the player's paying group. Piece writes one parameter, Condition
 * the three or four of one clause, and GetFilteredURL numbers the clauses under [2], joined by
 * AND, with the audience as a nested OR.
 */
#include "services/news/URLQueryFilter.h"

#include "core/net/ServerTime.h"
#include "engine/base/Text.h"
#include "player/stats/StatsManager.h"

namespace {

// "&filter[meta_query][2][0][key]=launch_date"
std::string Piece(std::string_view place, std::string_view field, std::string_view value) {
    return Text("&filter[meta_query]", place, "[", field, "]=", value);
}

std::string Condition(std::string_view place, std::string_view key, std::string_view compare, std::string_view value,
                      std::string_view type = {}) {
    return Piece(place, "key", key) + Piece(place, "compare", compare) + Piece(place, "value", value) +
           (type.empty() ? "" : Piece(place, "type", type));
}

}  // namespace

std::string URLQueryFilter::GetFilteredURL() const {
    const StatsManager* stats = StatsManager::Find();
    const int levels = stats ? stats->NumOfLevelsCompleted() : 0;
    // Both date clauses use the moment at which the filter was constructed, so a filter kept for
    // long asks with an old date.
    const std::string date = ServerTime::DateToString(now);
    std::string query = Piece("[2]", "relation", "AND");
    query += Condition("[2][0]", "launch_date", "<", date, "DATE");
    query += Condition("[2][1]", "expiry_date", ">", date, "DATE");
    // With no level completed, or no StatsManager, this clause isn't sent.
    if (levels != 0) query += Condition("[2][2]", "minlevel", "<=", Text(levels), "NUMERIC");
    // The index follows the last clause written: 3 after minlevel, 2 without it, so the numbering
    // has no gap.
    const std::string audience = levels != 0 ? "[2][3]" : "[2][2]";
    query += Piece(audience, "relation", "OR");
    query += Condition(audience + "[0]", "target", "=", "all");
    query += Condition(audience + "[1]", "target", "=", StatsManager::HasPaid() ? "payer" : "non-payer");
    return query;
}
