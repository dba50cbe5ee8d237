/*
 * Reads the wheel's settings and decides whether it may turn. The constructor fetches the values
 * for the player's group, has Parse make prizes of the flat list, and lets WhyUnfit judge them.
 * Only a wheel that is switched on and fits gets its bag filled, from which the slots are drawn.
 */
#include "events/luckyspin/LuckySpinData.h"

#include <algorithm>

#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"

namespace {

// In words for whoever wrote the list; empty: it fits the wheel.
std::string WhyUnfit(const std::vector<SpinPrizeData>& prizes) {
    if (prizes.size() != LuckySpinData::slots) {
        return Text(prizes.size(), " prizes for ", LuckySpinData::slots, " slots");
    }
    for (std::size_t slot = 0; slot < prizes.size(); ++slot) {
        if (Items::GiftOf(prizes[slot].prize.count) <= 0) return Text("prize ", slot + 1, " gives nothing");
    }
    // Single slots may have weight 0, as long as one has more.
    const bool canWin = std::ranges::any_of(prizes, [](const SpinPrizeData& held) { return held.weight > 0; });
    return canWin ? "" : "no prize has a weight";
}

}  // namespace

std::vector<SpinPrizeData> SpinPrizeData::Parse(std::string_view text) {
    std::vector<SpinPrizeData> prizes;
    const std::vector<std::string> parts = RemoteValues::Split(text);
    // Takes whole triples only: of 8 parts the last 2 are dropped, which leaves 2 prizes.
    for (std::size_t i = 0; i + 2 < parts.size(); i += 3) {
        SpinPrizeData& slot = prizes.emplace_back();
        Items::ParseItem(parts[i], slot.prize.item);
        slot.prize.count = RemoteValues::Parse<int>(parts[i + 1]).value_or(0);
        slot.weight = RemoteValues::Parse<int>(parts[i + 2]).value_or(0);
    }
    return prizes;
}

LuckySpinData::LuckySpinData() {
    constexpr const char* group = "Lucky Spin";
    // Chosen once, here: the key "adLimit" becomes "adLimit_Payer" or "adLimit_NonPayer".
    const std::string payer = StatsManager::HasPaid() ? "_Payer" : "_NonPayer";
    const auto number = [&payer](const std::string& key) { return RemoteValues::Get<int>(group, key + payer); };
    const auto flag = [&payer](const std::string& key) { return RemoteValues::Get<bool>(group, key + payer); };
    isEnabled = flag("isEnabled");
    adLimit = number("adLimit");
    costHCSpin = number("costHCSpin");
    scaleHCSpin = number("scaleHCSpin");
    maxHCSpin = number("maxHCSpin");
    // One negative number is enough to rule it out: 20, -5 and 100 have the minimum -5, so there
    // is no paid spin.
    isPaidSpinEnabled = flag("isHCSpinEnabled") && std::min({costHCSpin, scaleHCSpin, maxHCSpin}) >= 0;
    pause = std::chrono::minutes(number("refreshTimeInMinutes"));
    prizes = SpinPrizeData::Parse(RemoteValues::Get<std::string>(group, "rewards" + payer));

    const std::string whyUnfit = WhyUnfit(prizes);
    // Has to come before isEnabled is overwritten, so that only a wheel switched on remotely gives
    // a warning.
    if (isEnabled && !whyUnfit.empty()) Log::Warning("The lucky spin stays off: ", whyUnfit);
    isEnabled = isEnabled && whyUnfit.empty();
    if (!isEnabled) return;
    // The bag gets slot numbers, so a draw is an index into prizes.
    for (std::size_t slot = 0; slot < prizes.size(); ++slot) bag.Add(static_cast<int>(slot), prizes[slot].weight);
}
