/*
 * Writes a RewardInfo as JSON and reads it back. Enums are stored as numbers, so the numbers of
 * existing members must not change as long as stored rewards are to be read.
 */
#include "player/inventory/RewardInfoJson.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

Json ToJson(const RewardInfo& info) {
    Json prizes = Json::array();
    for (const ChestPrizeData& prize : info.chest.prizes) {
        prizes.push_back({{"item", static_cast<int>(prize.item)}, {"count", prize.count}});
    }
    Json json = {{"title", info.title},
                 {"subtitle", info.subtitle},
                 {"text", info.text},
                 {"chest", {{"prizes", prizes}}},
                 {"chestMaterial", static_cast<int>(info.chestMaterial)}};
    // Coat and company are written only when set, and reading takes their absence to mean unset.
    if (info.coat) json["coat"] = static_cast<int>(*info.coat);
    if (info.company != ChestFriend::None) json["company"] = static_cast<int>(info.company);
    return json;
}

RewardInfo RewardInfoFromJson(const Json& json) {
    RewardInfo info{.title = json.at("title"), .subtitle = json.at("subtitle"), .text = json.at("text")};
    for (const Json& prize : json.at("chest").at("prizes")) {
        const auto item = FromNumber<VorlandexInventoryItem>(prize.at("item").get<int>());
        const int count = prize.at("count");
        // A count of 0 is accepted. One bad prize fails the whole reward, so no caller gets a part
        // of it.
        if (!item || count < 0) throw std::out_of_range("a chest holds what doesn't exist");
        info.chest.prizes.push_back({*item, count});
    }
    const auto material = FromNumber<ChestType>(json.at("chestMaterial").get<int>());
    if (!material) throw std::out_of_range("there is no such chest");
    info.chestMaterial = *material;
    // An unknown coat or company is dropped without an error, whereas an unknown chest material
    // throws.
    if (json.contains("coat")) info.coat = FromNumber<ChestType>(json["coat"].get<int>());
    info.company = FromNumber<ChestFriend>(json.value("company", 0)).value_or(ChestFriend::None);
    return info;
}
