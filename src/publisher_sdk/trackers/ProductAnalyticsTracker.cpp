/*
 * Passes events, player properties and purchases to the product analytics service. TrackerSetup
 * has to get past the key and the consent before the service starts and `ready` completes true.
 * OnEvent hands its event straight on, while iap_purchase is routed to OnPurchase, which gathers
 * receipt and economy data first and reports revenue only once the price has been converted to
 * dollars.
 */
#include "publisher_sdk/trackers/ProductAnalyticsTracker.h"

#include "engine/base/Log.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/fronts/TrevashCurrencyService.h"

namespace Quorvane {
namespace {

// As the app store signs it; another shop's receipt stands for itself, with its transaction beside it.
void SetReceipt(ProductRevenue& revenue, const std::string& receipt, const std::string& transaction) {
    // A receipt {"json":"J","signature":"S"} is sent as J with signature S. A receipt that doesn't
    // parse, or lacks either key, is sent whole, with the transaction id in the signature's place.
    const auto payload = QVRecord::FromJson(receipt);
    const bool isSigned = payload && payload->Find("json") && payload->Find("signature");
    revenue.receipt = isSigned ? TextOf(payload->Get("json")) : receipt;
    revenue.receiptSignature = isSigned ? TextOf(payload->Get("signature")) : transaction;
}

}  // namespace

void ProductAnalyticsTracker::TrackerSetup() {
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    if (!config || config->ProductAnalyticsApiKey().empty()) {
        Log::Error("The product analytics can't be started without their key");
        return ready.CompleteFalse();
    }
    const auto start = [this, key = config->ProductAnalyticsApiKey()] {
        // The user id is looked up when this runs, so a start that had to wait for consent uses
        // the id of that moment.
        service->Start(key, TextOf(QVStateStore::Find()->Value("user", "user_id")));
        ready.CompleteTrue();
    };
    Consent& consent = ConsentHelper::Data();
    if (consent.IsRefused()) {
        // Until the consent comes, `ready` is completed neither way.
        consent.OnGiven(WhileAlive(owner, start));
    } else {
        start();
    }
}

BaseTracker::EventHandlers ProductAnalyticsTracker::CustomEventDelegates() {
    return {
        {"iap_purchase", [this](const QVRecord& record, const EconomyChange& change) { OnPurchase(record, change); }},
        {"debug_log", {}}};
}

void ProductAnalyticsTracker::OnStrippedSingletonState(const std::string&, const QVRecord& data) {
    service->SetUserProperties(data);
}

void ProductAnalyticsTracker::OnEvent(const std::string& eventName, const QVRecord& data, const EconomyChange& change) {
    service->LogEvent({.name = eventName, .properties = data, .economyChange = Flatten(change)});
}

// The change itself goes beside the other properties, as a dictionary.
void ProductAnalyticsTracker::ApplyEcon(QVRecord& input, const EconomyChange& change) {
    if (change.IsEmpty()) return;
    if (!change.OfferId.empty()) input.Set("economy_offer_id", change.OfferId);
    // Two parallel lists: entry i of both belongs to the same item. An empty change has returned
    // above, so its record gets no economy keys at all.
    QVList types, names;
    for (const EconomyItem& item : change) {
        types.push_back(item.Type);
        names.push_back(item.Name);
    }
    input.Set("economy_types", std::move(types));
    input.Set("economy_names", std::move(names));
}

void ProductAnalyticsTracker::OnPurchase(const QVRecord& record, const EconomyChange& change) {
    const double price = NumberOf(record.Get("iap_price_raw")).value_or(0);
    const std::string currency = TextOf(record.Get("iap_currency_code"));
    ProductRevenue revenue{.productId = TextOf(record.Get("iap_sku")),
                           .revenueType = currency,
                           .properties = StripBlacklistedEventData(record),
                           .economyChange = Flatten(change)};
    ApplyEcon(revenue.properties, change);
    // Receipt, price and currency are read from the full record, since the properties have been
    // through the blacklist.
    SetReceipt(revenue, TextOf(record.Get("iap_receipt")), TextOf(record.Get("iap_transaction_id")));
    TrevashCurrencyService::ConvertToUSD(price, currency)->OnTrue(WhileAlive(owner, [this, revenue](double dollars) {
        // The captured revenue is const inside this lambda, so the dollars go into a copy.
        ProductRevenue inDollars = revenue;
        inDollars.dollars = dollars;
        service->LogRevenue(inDollars);
        service->AddToUserProperty("total_spend", dollars);
        service->AddToUserProperty("total_purchases", 1);
    }));
}

}  // namespace Quorvane
