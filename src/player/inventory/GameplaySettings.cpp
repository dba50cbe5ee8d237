/*
 * Lays the remote values over the built-in prices, refill rules and loot. The constructor applies
 * them once, and the reader added in OnBegin applies them again on the Prices turn. Most fields
 * are parsed one by one, and one that is missing or too small keeps its old value. Lists whose
 * entries belong together, such as letter weights and coin packs, are first checked for their
 * length. The getters then answer from the tables that were filled this way.
 */
#include "player/inventory/GameplaySettings.h"

#include <algorithm>

#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"

namespace {

using Item = VorlandexInventoryItem;

REGISTER(GameplaySettings);

// The remote group that holds the loot of each chest. A chest type without a row here gets no
// table, so GetChestLoot answers with an empty list for it.
constexpr std::pair<ChestType, const char*> chestGroups[] = {
    {ChestType::bronze, "Chest: Bronze"},
    {ChestType::silver, "Chest: Silver"},
    {ChestType::gold, "Chest: Gold"},
    {ChestType::forCollectingAllStars, "Chest: Get All Island Stars"},
    {ChestType::forWinningMultiplayerLevel, "Chest: Win Multiplayer Level"},
    {ChestType::bronzeDailyReward, "Chest: Bronze Daily Reward"},
    {ChestType::sunChest, "Chest: Sun Chest"},
};

// The number that the text spells, if it is as large as it must be; else the old one.
int ReadInt(const std::string& text, int least, int old) {
    const auto number = RemoteValues::Parse<int>(text);
    return number && *number >= least ? *number : old;
}

// "item1", "item2", ... of count, item and weight; gaps are passed over.
std::vector<ChestLoot> ReadLoot(std::string_view group) {
    std::vector<ChestLoot> loot;
    const size_t count = RemoteValues::Keys(group).size();
    for (size_t i = 1; i <= count; ++i) {
        const auto fields = RemoteValues::Split(RemoteValues::Get<std::string>(group, Text("item", i)));
        if (fields.size() < 3) continue;
        // An unknown item name turns into coins: a count of 5, a name that doesn't exist and a
        // weight of 10 give 5 coins with weight 10.
        const Item item = FromName<Item>(fields[1]).value_or(Item::coins);
        // The 0 marks a count or weight that isn't a number of at least 1, and the next check
        // drops such an entry.
        const ChestLoot entry{{item, ReadInt(fields[0], 1, 0)}, ReadInt(fields[2], 1, 0)};
        if (entry.prize.count > 0 && entry.weight > 0) loot.push_back(entry);
    }
    return loot;
}

}  // namespace

// Indexed by the letter's distance from a, so a is Red at 0 and c is Yellow at 2. The order of the
// colours is the data.
const std::array<TileColor, 26> GameplaySettings::characterElementAssociation = [] {
    using enum TileColor;
    return std::array{Red,  Green, Yellow, Pink, Blue,   Cyan, Red,   Green,  Blue, Yellow, Pink, Red,    Cyan,
                      Blue, Pink,  Green,  Red,  Yellow, Blue, Green, Yellow, Cyan, Pink,   Red,  Yellow, Blue};
}();

void GameplaySettings::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::Prices, *this, [this] { ApplyRemoteValues(); });
}

void GameplaySettings::ApplyRemoteValues() {
    ApplyItems();
    ApplyLetterWeights();

    for (auto [chest, group] : chestGroups) {
        std::vector<ChestLoot> table = ReadLoot(group);
        // A group without a usable entry leaves the chest's earlier loot in place instead of
        // emptying it.
        if (!table.empty()) loot[chest] = std::move(table);
    }

    const auto readOffer = [](std::string_view name, int least, int& value) {
        value = ReadInt(RemoteValues::Get<std::string>("Continue Offer", name), least, value);
    };
    // The price may be 0, but the time and the extra moves must be at least 1.
    readOffer("continueGameOfferPrice", 0, continueGameOfferPrice);
    readOffer("timeToExpireContinueOffer", 1, timeToExpireContinueOffer);
    readOffer("continueGameExtraMoves", 1, level.continueGameExtraMoves);

    const auto packs = RemoteValues::Split(RemoteValues::Get<std::string>("IAP", "coinPackSizesForBuild631+"));
    // Packs are matched by position, so a list of another length is ignored as a whole. In one of
    // the right length, a bad field keeps only its own old size.
    if (packs.size() != coinPacks.size()) return;
    for (size_t i = 0; i < packs.size(); ++i) coinPacks[i] = ReadInt(packs[i], 1, coinPacks[i]);
}

void GameplaySettings::ApplyItems() {
    for (const std::string& name : RemoteValues::Keys("Items")) {
        const auto item = FromName<Item>(name);
        const auto fields = RemoteValues::Split(RemoteValues::Get<std::string>("Items", name));
        if (!item || fields.size() < 5) continue;
        // Creates a row of defaults for an item that is seen for the first time. If its maximum
        // can't be read either, that stays 0, and the item doesn't count as rechargeable.
        PowerUpSetting& setting = powerUps[*item];
        setting.cost = ReadInt(fields[0], 0, setting.cost);
        setting.isRechargeable = RemoteValues::Parse<bool>(fields[2]).value_or(setting.isRechargeable);
        setting.maxRechargingValue = ReadInt(fields[3], 1, setting.maxRechargingValue);
        setting.replenishTime = ReadInt(fields[4], 1, setting.replenishTime);
    }
}

// All or none: they only mean something beside each other.
void GameplaySettings::ApplyLetterWeights() {
    // Works on a copy, so that a bad weight halfway through can return without having changed the
    // level's weights.
    auto weights = level.multiplierLetterProbabilities;
    const auto texts =
        RemoteValues::Split(RemoteValues::Get<std::string>("General Settings", "multiplierLetterProbabilities"));
    if (texts.size() != weights.size()) return;
    for (size_t i = 0; i < texts.size(); ++i) {
        const auto weight = RemoteValues::Parse<double>(texts[i]);
        if (!weight || *weight < 0) return;
        weights[i] = static_cast<float>(*weight);
    }
    // Single weights may be 0, but a list with nothing above 0 is refused.
    if (std::ranges::any_of(weights, [](float weight) { return weight > 0; })) {
        level.multiplierLetterProbabilities = weights;
    }
}

// The pointer leads into the map and stays valid when values are applied again, since rows are
// overwritten and not erased. What it points to may change then.
const PowerUpSetting* GameplaySettings::GetPowerUpSetting(Item item) const {
    auto found = powerUps.find(item);
    return found == powerUps.end() ? nullptr : &found->second;
}

int GameplaySettings::getBeginWithPowerupLevelUnlock(Item item) const {
    switch (item) {
        case Item::beginWithAdditionalMoves:
        case Item::beginWithRemoveAllBlockers:
            return BeginWithMovesLevelUnlock;
        case Item::beginWithGem:
        case Item::beginWithStriped:
            return BeginWithGemLevelUnlock;
        case Item::beginWithBomb:
            return BeginWithBombLevelUnlock;
        default:
            // Other items have no unlock level of their own; the mistake is logged and level 1 is
            // returned.
            Log::Error("We should not call with this powerup: ", NameOf(item));
            return 1;
    }
}

std::vector<ChestLoot> GameplaySettings::GetChestLoot(ChestType type) const {
    auto found = loot.find(type);
    return found == loot.end() ? std::vector<ChestLoot>() : found->second;
}

// The largest single coin prize in that chest's table, not a sum; 0 if the table is empty or holds
// no coins.
int GameplaySettings::MaxMultiplayerWinPrize() const {
    int most = 0;
    for (const ChestLoot& entry : GetChestLoot(ChestType::forWinningMultiplayerLevel)) {
        if (entry.prize.item == Item::coins) most = std::max(most, entry.prize.count);
    }
    return most;
}
