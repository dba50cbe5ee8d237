#include "player/inventory/GameplaySettings.h"

#include <algorithm>

#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"

namespace {

using Item = VorlandexInventoryItem;

const Registered<GameplaySettings> registered("GameplaySettings");

// Items that the remote settings leave alone.
const std::map<Item, PowerUpSetting> fixedPrices = {
    {Item::freezeTimedLettersPowerUp, {.cost = 5}},   {Item::increaseMultipliersPowerUp, {.cost = 5}},
    {Item::remove3RowsOrColumnsPowerUp, {.cost = 8}}, {Item::switchTilesPowerUp, {.cost = 4}},
    {Item::beginWithRemoveAllBlockers, {.cost = 9}},
};

constexpr std::pair<ChestType, const char*> chestGroups[] = {
    {ChestType::bronze, "Chest: Bronze"},
    {ChestType::silver, "Chest: Silver"},
    {ChestType::gold, "Chest: Gold"},
    {ChestType::forCollectingAllStars, "Chest: Get All Island Stars"},
    {ChestType::forWinningMultiplayerLevel, "Chest: Win Multiplayer Level"},
    {ChestType::bronzeDailyReward, "Chest: Bronze Daily Reward"},
    {ChestType::sunChest, "Chest: Sun Chest"},
};

// What is no number counts as 0.
int ToInt(const std::string& text) { return RemoteValues::Parse<int>(text).value_or(0); }

int ParsePositive(const std::string& text, int old) {
    const int value = ToInt(text);
    return value > 0 ? value : old;
}

// "item1", "item2", ... of count, item and weight; gaps are passed over.
std::vector<ChestLoot> ReadLoot(std::string_view group) {
    std::vector<ChestLoot> loot;
    const size_t count = RemoteValues::Keys(group).size();
    for (size_t i = 1; i <= count; ++i) {
        const auto fields = RemoteValues::Split(RemoteValues::Get<std::string>(group, Text("item", i)));
        if (fields.size() < 3) continue;
        const Item item = FromName<Item>(fields[1]).value_or(Item::coins);
        loot.push_back({{item, ToInt(fields[0])}, ToInt(fields[2])});
    }
    return loot;
}

}  // namespace

const std::array<TileColor, 26> GameplaySettings::characterElementAssociation = [] {
    using enum TileColor;
    return std::array{Red,  Green, Yellow, Pink, Blue,   Cyan, Red,   Green,  Blue, Yellow, Pink, Red,    Cyan,
                      Blue, Pink,  Green,  Red,  Yellow, Blue, Green, Yellow, Cyan, Pink,   Red,  Yellow, Blue};
}();

void GameplaySettings::ApplyRemoteValues() {
    ApplyItems();

    const auto weights =
        RemoteValues::Split(RemoteValues::Get<std::string>("General Settings", "multiplierLetterProbabilities"));
    for (size_t i = 0; i < std::min(weights.size(), level.multiplierLetterProbabilities.size()); ++i) {
        level.multiplierLetterProbabilities[i] =
            static_cast<float>(RemoteValues::Parse<double>(weights[i]).value_or(0));
    }

    for (auto [chest, group] : chestGroups) loot[chest] = ReadLoot(group);

    constexpr const char* offer = "Continue Offer";
    continueGameOfferPrice = RemoteValues::Get(offer, "continueGameOfferPrice", continueGameOfferPrice);
    timeToExpireContinueOffer = RemoteValues::Get(offer, "timeToExpireContinueOffer", timeToExpireContinueOffer);
    level.continueGameExtraMoves = RemoteValues::Get(offer, "continueGameExtraMoves", level.continueGameExtraMoves);

    const auto packs = RemoteValues::Split(RemoteValues::Get<std::string>("IAP", "coinPackSizesForBuild631+"));
    if (packs.size() == coinPacks.size()) {
        std::ranges::transform(packs, coinPacks.begin(), ToInt);
    }
}

// cost, ignored, rechargeable, maximum, seconds
void GameplaySettings::ApplyItems() {
    if (powerUps.empty()) powerUps = fixedPrices;
    for (const std::string& name : RemoteValues::Keys("Items")) {
        const auto item = FromName<Item>(name);
        const auto fields = RemoteValues::Split(RemoteValues::Get<std::string>("Items", name));
        if (!item || fields.size() < 5) continue;
        PowerUpSetting& setting = powerUps[*item];
        const int cost = ToInt(fields[0]);
        if (cost >= 0) setting.cost = cost;
        setting.isRechargeable = RemoteValues::Parse<bool>(fields[2]).value_or(false);
        setting.maxRechargingValue = ParsePositive(fields[3], setting.maxRechargingValue);
        setting.replenishTime = ParsePositive(fields[4], setting.replenishTime);
    }
}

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
            return BeginWithGemLevelUnlock;
        case Item::beginWithBomb:
            return BeginWithBombLevelUnlock;
        default:
            Log::Error("We should not call with this powerup: ", NameOf(item));
            return 1;
    }
}

std::vector<ChestLoot> GameplaySettings::GetChestLoot(ChestType type) const {
    auto found = loot.find(type);
    return found == loot.end() ? std::vector<ChestLoot>() : found->second;
}

int GameplaySettings::MaxMultiplayerWinPrize() const {
    int most = 0;
    for (const ChestLoot& entry : GetChestLoot(ChestType::forWinningMultiplayerLevel)) {
        if (entry.prize.item == Item::coins) most = std::max(most, entry.prize.count);
    }
    return most;
}
