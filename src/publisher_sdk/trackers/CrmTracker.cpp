/*
 * Passes states, events and purchases to the campaign service. States without a variant become
 * attributes of the user, while variants and ordinary events are tracked by name. Purchases take a
 * way of their own, since they need price and currency.
 */
#include "publisher_sdk/trackers/CrmTracker.h"

#include <utility>

namespace Quorvane {

BaseTracker::EventHandlers CrmTracker::CustomEventDelegates() {
    return {
        {"iap_purchase", [this](const QVRecord& record, const EconomyChange& change) { OnPurchase(record, change); }},
        {"debug_log", {}}};
}

void CrmTracker::OnStrippedSingletonState(const std::string&, const QVRecord& data) {
    // The state's name is not passed on, so equal keys in two states would meet in one attribute.
    campaigns.Service().SetUserAttributes(data);
}

void CrmTracker::OnStrippedVariantState(const std::string& stateName, const QVRecord& data) {
    // A variant of "offer" is tracked as "update_offer".
    campaigns.Service().Track("update_" + stateName, data);
}

void CrmTracker::OnEvent(const std::string& eventName, const QVRecord& data, const EconomyChange&) {
    campaigns.Service().Track(eventName, data);
}

// The service knows no lists.
QVValue CrmTracker::AttributeModification(std::string_view, QVValue keyValue) {
    // Lists become JSON text; other values pass unchanged.
    if (!std::holds_alternative<QVList>(keyValue)) return keyValue;
    std::string json;
    AppendJson(json, keyValue);
    return json;
}

void CrmTracker::OnPurchase(const QVRecord& record, const EconomyChange& change) {
    QVRecord data = StripBlacklistedEventData(record);
    ApplyEcon(data, change);
    // Price and currency are read from record, because stripping has removed them from data. A
    // price that is no number counts as 0.
    campaigns.Service().TrackPurchase("Purchase", NumberOf(record.Get("iap_price_raw")).value_or(0),
                                      TextOf(record.Get("iap_currency_code")), data);
}

}  // namespace Quorvane
