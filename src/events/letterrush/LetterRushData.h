// The letter rush as the remote group "Letter Rush" tells it: one period after the other, and what each place in each
// league is worth.
#pragma once

#include <string>
#include <vector>

#include "core/time/Windows.h"
#include "ports/LetterRushLeague.h"
#include "ports/RewardChest.h"

struct LetterRushData {
    bool IsEnabled = false;
    Moment firstEventStartDate = {};
    std::chrono::hours duration{84};
    int NumLettersForEngagement = 0;  // for a seat in a league
    std::vector<ChestPrizeData> EngagementChest = {};
    int PromotionThreshold = 0;  // the last place that goes up
    int DemotionThreshold = 0;   // the first place that goes down
    int MaxRankForPlacement = 0;
    std::vector<int> WhenToShowInterstitial = {};  // hours after it was first shown in a period
    bool postLevelLeaderboardEnabled = false;
    int maxPostLevelLeaderboardsPerDay = 0;  // 0: as many as there are

    static LetterRushData ParseFromDynamicData();  // throws where the periods have no length

    TimeWindow Period() const { return RepeatingPeriod(NowUtc(), firstEventStartDate, duration); }
    std::string Id() const;  // of the running period; players' keys carry it

    LetterRushLeague LeagueAfter(LetterRushLeague league, int rank) const;
    static std::vector<ChestPrizeData> GetChestForLeague(LetterRushLeague league, int rank);
};

namespace LetterRushLeagueExtensions {

std::string LocalizedString(LetterRushLeague league);  // in reading order

}  // namespace LetterRushLeagueExtensions
