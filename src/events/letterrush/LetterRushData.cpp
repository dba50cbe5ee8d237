/*
 * Reads the event's settings from the remote group and works out what depends on them. The manager
 * replaces its whole LetterRushData with a fresh parse, and the seat, the rows and the screens
 * then ask that one value. The chests for places are not part of it: they are read from the remote
 * group at each call.
 */
#include "events/letterrush/LetterRushData.h"

#include <stdexcept>

#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"

namespace {

constexpr const char* group = "Letter Rush";

template <class Value>
Value Get(const std::string& key) {
    return RemoteValues::Get<Value>(group, key);
}

}  // namespace

LetterRushData LetterRushData::ParseFromDynamicData() {
    LetterRushData data{.IsEnabled = Get<bool>("isEnabled"),
                        .firstEventStartDate = ServerTime::NeedTime(Get<std::string>("dateStart")),
                        .duration = std::chrono::hours(Get<int>("durationHours")),
                        .NumLettersForEngagement = Get<int>("numLettersForEngagement"),
                        .EngagementChest = Items::ParsePrizes(Get<std::string>("engagementChest")),
                        .PromotionThreshold = Get<int>("promotionThreshold"),
                        .DemotionThreshold = Get<int>("demotionThreshold"),
                        .MaxRankForPlacement = Get<int>("maxPlacementRank"),
                        .WhenToShowInterstitial = Items::ParseIntegers(Get<std::string>("whenToShowInterstitial")),
                        .postLevelLeaderboardEnabled = Get<bool>("insterstitialEnabled"),
                        .maxPostLevelLeaderboardsPerDay = Get<int>("insterstitialMaxPerDay")};
    // The throw comes before the caller's assignment, so the manager keeps the data it had.
    if (data.duration.count() <= 0) throw std::runtime_error("the periods of the letter rush have no length");
    return data;
}

std::string LetterRushData::Id() const {
    // Start and length stand beside the number, so period 3 of a changed schedule has another id
    // than period 3 of the old one.
    return Text(ServerTime::DateToString(firstEventStartDate), " ", duration.count(), " ", Period().number, " - LR");
}

LetterRushLeague LetterRushData::LeagueAfter(LetterRushLeague league, int rank) const {
    const int number = static_cast<int>(league);
    // With thresholds 3 and 11, places 1 to 3 go up, 4 to 10 stay and 11 goes down. The step of
    // one needs neighbouring leagues to have neighbouring numbers.
    if (rank <= PromotionThreshold && league != LetterRushLeague::diamond) return LetterRushLeague(number + 1);
    if (rank >= DemotionThreshold && league != LetterRushLeague::copper) return LetterRushLeague(number - 1);
    return league;
}

std::vector<ChestPrizeData> LetterRushData::GetChestForLeague(LetterRushLeague league, int rank) {
    // Place 2 reads the key that ends in "Chest2"; places 4 and 40 both read "ChestPlacement". The
    // limit for placement is not tested here but by the caller.
    const std::string place = rank > 3 ? "Placement" : Text(rank);
    return Items::ParsePrizes(Get<std::string>(Text(NameOf(league), "Chest", place)));
}

std::string LetterRushLeagueExtensions::LocalizedString(LetterRushLeague league) {
    return Localization::Get(Text("letterRush.leagues.", NameOf(league)));
}
