// What the game reports to the makers. Each call is one event; it is safe on this device when the call returns, and
// arrives once.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/EnumNames.h"
#include "publisher_sdk/base/AdEvent.h"
#include "publisher_sdk/base/EconomyChange.h"
#include "publisher_sdk/base/QVRecord.h"
#include "publisher_sdk/base/Subscribers.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {

enum class AuthProvider { Facebook, GooglePlay, GameCenter, Twitter, Instagram, Other };
enum class IAPEvent { Success = 0, SuccessAutoDetermineTestMode = 1, PurchaseFailed = 2, TestPurchase = 4 };

struct MilestoneReached {
    std::string type;
    std::string name;
    std::optional<unsigned> version = {};
    std::optional<unsigned> level = {};
    std::optional<unsigned> grade = {};
};

struct PurchaseMade {
    std::string sku;
    std::string offerId = {};
    std::optional<double> localRevAmount = {};
    std::string currencyIsoCode = {};
    std::string receipt = {};
    std::string transactionId = {};
    std::string error = {};
    bool isFeatured = false;
};

// What an event tells of a link into the game.
struct LinkFollowed {
    std::string source;  // "direct", "notification", ...
    std::string scheme;
    std::string route;
    std::string props;  // JSON
    std::string code;
};

class IAnalytics {
  public:
    virtual ~IAnalytics() = default;

    // After each event: its name, the whole record, what was gained, and the states that travelled along.
    Subscribers<std::string, QVRecord, EconomyChange, std::vector<QVStateStore::StatePointer>> OnEventTracked;

    virtual void TrackScreenChange(std::string_view next, std::string_view prev = {}) = 0;
    virtual void TrackMilestone(const MilestoneReached& milestone, const EconomyChange& change = {}) = 0;
    virtual void TrackFtueCompleted() = 0;  // the tutorial; only the advertisers hear of it
    virtual void TrackAuthConnect(AuthProvider provider, std::string_view providerId,
                                  const EconomyChange& change = {}) = 0;
    virtual void TrackPurchase(IAPEvent kind, const PurchaseMade& purchase, const EconomyChange& change = {}) = 0;
    virtual void TrackItemExchange(const EconomyChange& change) = 0;
    virtual void TrackCustomerServiceAction(std::string_view action) = 0;  // only for the advertisers, too
    virtual void TrackAd(AdEvent event, AdType type, std::string_view placement, const EconomyChange& change = {},
                         const std::optional<AdsError>& error = {}) = 0;
    virtual void TrackDeepLink(bool isConsumed, const LinkFollowed& link) = 0;
    virtual void TrackCustom(std::string_view eventName, const QVRecord& properties = {},
                             const EconomyChange& change = {}) = 0;
};

}  // namespace Quorvane

template <>
inline constexpr EnumMember<Quorvane::AuthProvider> enumMembers<Quorvane::AuthProvider>[] = {
    {Quorvane::AuthProvider::Facebook, "Facebook"},     {Quorvane::AuthProvider::GooglePlay, "GooglePlay"},
    {Quorvane::AuthProvider::GameCenter, "GameCenter"}, {Quorvane::AuthProvider::Twitter, "Twitter"},
    {Quorvane::AuthProvider::Instagram, "Instagram"},   {Quorvane::AuthProvider::Other, "Other"}};
