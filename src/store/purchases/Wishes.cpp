/*
 * Stores what the player asked to buy until the shop answers, so that it outlasts a restart. Each
 * product has its own preference key with a JSON list, the newest wish last. WriteDown adds to the
 * end, MarkLate dates the last entry and Take removes it. Wishes that stay behind keep their
 * product in Products, through which it still reaches the shop.
 */
#include "store/purchases/Wishes.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/prefs/QXPrefs.h"
#include "core/time/Windows.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "player/inventory/RewardInfoJson.h"

namespace {

constexpr std::string_view wishPrefix = "wished ";

std::string KeyOf(const std::string& product) { return Text(wishPrefix, product); }

Json ReadAll(const std::string& product) {
    Json wishes = ReadJson(QXPrefs::GetString(KeyOf(product), "[]"));
    return wishes.is_array() ? wishes : Json::array();
}

void Store(const std::string& product, const Json& wishes) {
    // An empty list must lose its key, since Products takes every key with this prefix for an open
    // wish.
    if (wishes.empty()) {
        QXPrefs::DeleteKey(KeyOf(product));
    } else {
        QXPrefs::SetString(KeyOf(product), JsonText(wishes));
    }
    QXPrefs::Save();
}

std::optional<Wish> Read(const std::string& product, const Json& json) {
    Wish wish;
    try {
        wish.offer.contents = RewardInfoFromJson(json.at("contents")).chest.prizes;
        wish.offer.reason = json.at("reason");
        // The origin is stored as its number, STORE as 3, so reordering PurchaseLocation would
        // change the meaning of wishes already saved.
        wish.origin = static_cast<PurchaseLocation>(json.at("origin").get<int>());
    } catch (const std::exception& error) {
        Log::Error("Can't read what was wished of ", product, ": ", error.what());
        return {};
    }
    wish.offer.product = product;
    return wish;
}

}  // namespace

void Wishes::WriteDown(const Wish& wish) {
    Json wishes = ReadAll(wish.offer.product);
    wishes.push_back({{"reason", wish.offer.reason},
                      {"contents", ToJson(RewardInfo{.chest = {wish.offer.contents}})},
                      {"origin", static_cast<int>(wish.origin)}});
    Store(wish.offer.product, wishes);
}

void Wishes::MarkLate(const std::string& product) {
    Json wishes = ReadAll(product);
    if (wishes.empty()) return;
    wishes.back()["lateSince"] = NowUtc().time_since_epoch().count();
    Store(product, wishes);
}

// A shop that never answers doesn't keep the offer shut for good.
bool Wishes::IsOnItsWay(const std::string& product) {
    constexpr std::chrono::hours longest(24);
    return std::ranges::any_of(ReadAll(product), [longest](const Json& wish) {
        // Without a mark the date falls back to 0, decades ago, so a wish that was never marked
        // late doesn't shut the offer. The distance counts in both directions: a mark two days
        // ahead, left by a clock since set back, doesn't shut it either.
        const Moment since{std::chrono::seconds(wish.value("lateSince", 0LL))};
        return std::chrono::abs(NowUtc() - since) < longest;
    });
}

bool Wishes::IsAnyOnItsWay() { return std::ranges::any_of(Products(), IsOnItsWay); }

std::vector<std::string> Wishes::Products() {
    std::vector<std::string> products = Preferences::Keys(wishPrefix);
    // Cuts the prefix off again: "wished coins_3" becomes "coins_3".
    for (std::string& product : products) product.erase(0, wishPrefix.size());
    return products;
}

std::optional<Wish> Wishes::Take(const std::string& product) {
    Json wishes = ReadAll(product);
    if (wishes.empty()) return {};
    const Json newest = wishes.back();
    wishes.erase(wishes.size() - 1);
    // The entry is removed before it is read, so an unreadable one yields nothing but doesn't come
    // up again with the next purchase.
    Store(product, wishes);
    return Read(product, newest);
}
