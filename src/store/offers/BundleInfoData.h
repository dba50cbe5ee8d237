// A bundle that waits on the map for a while, until somebody buys it: one that a level brings, or one of the calendar.
// Campaigns describe them in the groups "Milestone Bundles" and "Live Ops Bundles".
#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <vector>

#include "core/time/PersonalEnd.h"
#include "engine/draw/Image.h"
#include "player/inventory/Offer.h"

enum class BundleFamily { Milestone, LiveOps };

struct BundleInfoData {
    BundleFamily family = BundleFamily::Milestone;
    std::string id;  // what is stored of it begins with this
    std::string sku;
    std::vector<ChestPrizeData> items;
    bool enabled = false;
    int minLevel = 0;               // exactly this one for a milestone, at least this one otherwise
    std::optional<Moment> start;    // of the calendar, in UTC
    std::optional<Moment> end;      //
    std::chrono::hours duration{};  // from the moment at which it first waits
    int popupFrequency = 0;         // it comes up by itself with each so many views of the map

    bool requireTitle = false;
    bool requireDiscount = false;
    std::string title;  // in all languages
    std::string buttonText;
    std::string discountText;
    std::string mapIcon;  // pictures, by their remote names
    std::string background;
    std::string button;

    Offer ToOffer() const { return {.reason = id, .contents = items, .product = sku}; }

    // Whether it waits now, for a player who has begun this level at the furthest.
    bool ShouldBeActive(Moment now, int level) const;
    PersonalEnd EndOfOffer() const;  // none: it has never waited
    bool IsConsumed() const;
    void Consume() const;
    // Counts a view of the map. Whether it comes up by itself this time.
    bool IsDueAgain() const;
};

// In the order in which they are looked at. What makes no sense is left out.
std::vector<BundleInfoData> ReadBundles(BundleFamily family);

// Of a JSON object with a text for each language, by its English name; English where there is no other, and `key` where
// there is none at all. Ready to show.
std::string TextInLanguage(const std::string& texts, std::string_view key);
