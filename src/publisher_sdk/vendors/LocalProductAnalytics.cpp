/*
 * Turns calls to product analytics into entries of the Journal, all under one service name. Events
 * and revenues first pass through WithChange, so that a change of the economy lies beside their
 * other properties.
 */
#include "publisher_sdk/vendors/LocalProductAnalytics.h"

#include "engine/base/Text.h"
#include "publisher_sdk/vendors/Journal.h"

namespace Quorvane {
namespace {

constexpr const char* service = "product";

// Takes the properties by value, so the caller's record stays as it was. An empty change adds no
// field at all.
QVRecord WithChange(QVRecord properties, const QVRecord& change) {
    if (change.Size() > 0) properties.Append("economy_change", change.ToJson());
    return properties;
}

}  // namespace

std::unique_ptr<ProductAnalytics> ProductAnalytics::Make() {
    return makeOther ? makeOther() : std::make_unique<LocalProductAnalytics>();
}

// The first argument, the key, is left out of the entry.
void LocalProductAnalytics::Start(const std::string&, const std::string& userId) {
    Journal::Write(service, "start", {{"user", userId}});
}

void LocalProductAnalytics::SetUserProperties(const QVRecord& properties) {
    Journal::Write(service, "player", properties);
}

void LocalProductAnalytics::AddToUserProperty(const std::string& name, double amount) {
    Journal::Write(service, "player adds", {{name, amount}});
}

void LocalProductAnalytics::LogEvent(const ProductEvent& event) {
    Journal::Write(service, Text("event ", event.name), WithChange(event.properties, event.economyChange));
}

void LocalProductAnalytics::LogRevenue(const ProductRevenue& revenue) {
    // Works on a copy, since the revenue is const and its own fields still have to go in.
    QVRecord details = WithChange(revenue.properties, revenue.economyChange);
    details.Set("dollars", revenue.dollars);
    details.Set("revenue_type", revenue.revenueType);
    Journal::Write(service, Text("revenue ", revenue.productId), details);
}

}  // namespace Quorvane
