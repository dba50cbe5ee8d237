/*
 * Tells from remote settings whether a kind of video offer is on, and draws whether it is made
 * this time. SettingsOf gives each kind a name, which starts its keys in the group "Ads", and the
 * rules that decide which keys are read. DrawVideoOffer rolls anew at each call and doesn't ask
 * whether the offer is on. A caller therefore tests IsVideoOfferOn first and keeps the result if
 * it should last, as Decide does for the boost.
 */
#include "play/videos/VideoOffers.h"

#include <algorithm>
#include <cmath>

#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "levels/MapProgress.h"
#include "player/stats/StatsManager.h"

namespace {

struct Settings {
    std::string_view name;        // before "MinLevel", "OfferChance", ...
    bool hasSwitch = false;       // the others are on for everybody who has come far enough
    bool paysSameForAll = false;  // buyers get the same chance to begin with
    bool fades = true;            // with the levels reached
};

Settings SettingsOf(VideoOffer offer) {
    switch (offer) {
        case VideoOffer::Boost:
            return {.name = "boost", .paysSameForAll = true};
        case VideoOffer::PowerUps:
            return {.name = "powerUps"};
        case VideoOffer::Life:
            return {.name = "life", .hasSwitch = true};
        case VideoOffer::ExtraMoves:
            return {.name = "extraMoves", .hasSwitch = true};
        case VideoOffer::DoubleDailyReward:
            return {.name = "doubleDailyReward", .fades = false};
        case VideoOffer::IslandGate:
            return {.name = "islandAdGate", .hasSwitch = true};
    }
    return {};
}

template <class Value>
Value Read(const Settings& settings, std::string_view key) {
    // Name and key are joined as they stand: "boost" and "MinLevel" read "boostMinLevel".
    return RemoteValues::Get<Value>("Ads", Text(settings.name, key));
}

float ReadChance(const Settings& settings, std::string_view key) {
    return static_cast<float>(Read<double>(settings, key));
}

}  // namespace

bool IsVideoOfferOn(VideoOffer offer) {
    const Settings settings = SettingsOf(offer);
    if (settings.hasSwitch && !Read<bool>(settings, "Enabled")) return false;
    const StatsManager* stats = StatsManager::Find();
    // Without a StatsManager the count is 0, which is enough only where the minimum is 0 or less.
    return (stats ? stats->NumOfLevelsCompleted() : 0) >= Read<double>(settings, "MinLevel");
}

bool DrawVideoOffer(VideoOffer offer) {
    const Settings settings = SettingsOf(offer);
    const std::string_view buyer = StatsManager::HasPaid() ? "ForPayer" : "";
    // For a buyer, powerUps reads "powerUpsOfferChanceForPayer". The boost reads
    // "boostOfferChance" for everybody, but its minimum still comes from "boostMinChanceForPayer".
    const float chance = ReadChance(settings, Text("OfferChance", settings.paysSameForAll ? "" : buyer));
    // Multiplier 1 and range 0 leave the chance as it was read, whatever the level.
    if (!settings.fades) return CanPlayerViewAdWithChance(chance, 0, 1, 0);
    return CanPlayerViewAdWithChance(chance, ReadChance(settings, Text("MinChance", buyer)),
                                     ReadChance(settings, "ChanceMultiplierOverTime"),
                                     Read<int>(settings, "ChanceMultiplierLevelRange"));
}

float ChanceOfVideoOffer(float baseChance, float minChance, float multiplier, int levelRange, int lastUnlockedLevel) {
    // Whole steps only, and a range of 0 means no steps, which also avoids dividing by zero.
    const int steps = levelRange == 0 ? 0 : lastUnlockedLevel / levelRange;
    // Base 0.8, multiplier 0.5, range 100 and level 250 make two steps and 0.8 * 0.25 = 0.2; a
    // minimum of 0.3 would lift that to 0.3.
    return std::max(minChance, std::pow(multiplier, static_cast<float>(steps)) * baseChance);
}

bool CanPlayerViewAdWithChance(float baseChance, float minChance, float multiplier, int levelRange) {
    const int level = MapProgress().LastUnlockedLevelNumber();
    return Random::Value() <= ChanceOfVideoOffer(baseChance, minChance, multiplier, levelRange, level);
}

bool HasOptInVideoEnabledForPowerup(VorlandexInventoryItem item) {
    // Split once, at the first question, so the list stays the same for the rest of the run.
    static const auto names = RemoteValues::Split(RemoteValues::Get<std::string>("Ads", "powerUpsEnabled"));
    return std::ranges::find(names, NameOf(item)) != names.end();
}

VorlandexInventoryItem BoostRewardType() {
    const auto name = RemoteValues::Get<std::string>("Ads", "boostRewardType");
    // A name that is no item falls back to beginWithGem.
    return FromName<VorlandexInventoryItem>(name).value_or(VorlandexInventoryItem::beginWithGem);
}
