/*
 * Gathers the player's standing from preferences, managers and ports and writes it into named
 * states of the publisher's library. Refresh needs the inventory and handles player, live events,
 * level and inventory in that order; RefreshUser works without it and fills the "user" state. The
 * helpers differ in what they do when a source is absent: the level state stays as it was, while
 * the player record merely goes without some keys.
 */
#include "services/analytics/PlayerStates.h"

#include <utility>

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "levels/MapArithmetic.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/Feature.h"
#include "play/launch/LevelLauncher.h"
#include "player/inventory/InventoryManager.h"
#include "player/piggybank/PiggyBankData.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ports/StorePort.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "services/analytics/PlaySessions.h"
#include "services/analytics/Records.h"
#include "ui/text/Localization.h"

using Quorvane::QuorvaneSDK;
using Quorvane::QVDataState;
using Quorvane::QVList;
using Quorvane::QVRecord;
using Quorvane::QVValue;

namespace {

// Builds the record in three layers: values that can be had at any time, then those that depend on
// an install date or the stats, then whatever the features report.
QVRecord PlayerNow(const InventoryManager& inventory) {
    const PlaySessions::Record sessions = PlaySessions::Read();
    QVRecord player = {
        {"install_date", sessions.installDate},
        {"consecutive_days_played", sessions.consecutiveDays},
        {"max_consecutive_days_played", sessions.mostConsecutiveDays},
        {"number_of_purchases", QXPrefs::GetInt("purchases_count")},
        {"max_level_reached", QXPrefs::GetInt("total_unique_levels_played")},
        {"total_hc_spend", QXPrefs::GetInt("total_coin_spend")},
        {"boost_stats", inventory.GetInventoryJSON()},
        {"total_powerups_available", inventory.GetTotalPowerUpsAvailable()},
        {"subscription_status", Port<StorePort>::Get().HasActiveSubscription()},
        {"winstreak_tier", -1},  // unless the win streak says more
        {"piggy_bank_balance", PiggyBankData::Bank()},
        {"game_language", Localization::Language()},
    };
    // Without a known number of days the key is left out, so that a missing value is not taken for
    // day 0.
    if (sessions.installDays) player.Set("install_days", *sessions.installDays);
    // Before there are stats these four keys are absent, not zero. Spending is kept in cents and
    // sent in dollars: 1999 becomes 19.99.
    if (const StatsManager* stats = StatsManager::Find()) {
        player.Set("played_endless", stats->TimesPlayedEndless());
        player.Set("played_multiplayer", 0);
        player.Set("total_spend", stats->TotalSpendUSDCents() / 100.0);
        player.Set("total_suns_earned", stats->NumOfStarsInAllIslands());
    }
    // The features come last, so that a report can take the place of a value set above, as
    // winstreak_tier expects.
    AnalyticsProperties reports;
    AskFeatures(&Feature::report, reports);
    for (const auto& [key, value] : reports) player.Set(key, ToQVValue(value));
    return player;
}

// Four lists side by side.
void RefreshLiveEvents() {
    // One pass fills all four lists, so the same position in each belongs to the same event. When
    // nothing is running, four empty lists replace the earlier ones.
    QVList names, ids, starts, ends;
    for (const RunningEvent& event : RunningEvents()) {
        names.push_back(event.name);
        ids.push_back(event.id);
        starts.push_back(ServerTime::DateToString(event.start));
        ends.push_back(ServerTime::DateToString(event.end));
    }
    QVDataState& state = QuorvaneSDK::States()["lte"];
    state.Set("lte_name", std::move(names));
    state.Set("lte_id", std::move(ids));
    state.Set("lte_start_time", std::move(starts));
    state.Set("lte_end_time", std::move(ends));
}

// A negative index means that no level is chosen. Then, or without launcher or stats, the state
// keeps the values of the last level.
void RefreshLevel() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    const StatsManager* stats = StatsManager::Find();
    if (!launcher || !stats || launcher->CurrentLevelIndex() < 0) return;
    const int index = launcher->CurrentLevelIndex();
    // The index counts from 0 and the reported level from 1: index 0 goes out as level 1, while
    // the stats and the island are asked with the index itself.
    QuorvaneSDK::States()["level_play"].Set(
        {{"current_island", MapArithmetic::GetIslandIndexForLevel(index)},
         {"current_level", index + 1},
         {"current_level_tries_won", stats->GetNumWonForLevel(index)},
         {"current_level_tries_lost", stats->GetNumLostForLevel(index)},
         {"current_game_mode", EndlessModeManager::IsPlayingEndlessMode() ? "endless" : "quest"}},
        QVDataState::Notice::Raise);
}

// Each member of the enum is written under its own name, so a new kind of item shows up here
// without further code. Coins are written a second time as hc_balance.
void RefreshInventory(const InventoryManager& inventory) {
    QVDataState& state = QuorvaneSDK::States()["inventory"];
    for (const auto& [item, name] : enumMembers<VorlandexInventoryItem>) state.Set(name, inventory.GetItemCount(item));
    state.Set("hc_balance", inventory.GetItemCount(VorlandexInventoryItem::coins));
}

// Turns an empty text into a QVValue without content, so that an unknown name or address is not
// sent as an empty string.
QVValue Known(const std::string& text) { return text.empty() ? QVValue() : QVValue(text); }

}  // namespace

// Without an inventory it returns before the first write, so all four states keep their earlier
// values together.
void PlayerStates::Refresh() {
    const InventoryManager* inventory = InventoryManager::Find();
    if (!inventory) return;
    QuorvaneSDK::States()["player"].Set(PlayerNow(*inventory), QVDataState::Notice::Raise);
    RefreshLiveEvents();
    RefreshLevel();
    RefreshInventory(*inventory);
}

void PlayerStates::RefreshUser() {
    const SocialPort& social = Port<SocialPort>::Get();
    QuorvaneSDK::States()["user"].Set({{"user_name_first", Known(social.FirstName())},
                                       {"user_name_last", Known(social.LastName())},
                                       {"user_email", Known(social.Email())},
                                       {"user_id_facebook", Known(social.UserId())},
                                       {"user_language_code", Localization::Language()}},
                                      QVDataState::Notice::Raise);
}
