/*
 * Builds the questions to the server's payment scripts and turns the JSON answers into plain
 * structs. Each question carries its page, its fields and the reader for its answer. The readers
 * throw when a required field is missing, while CanvasPayment::Read catches that itself and
 * PricePoints::Read checks each field before it takes it.
 */
#include "store/purchases/CanvasPayments.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"

namespace {

std::string Script(std::string_view name) { return Text("SocialPlatform/FacebookPayments_1_0/", name, ".php"); }

// "https://.../products/coins_3.html" is coins_3.
std::string ProductOf(const std::string& url) {
    constexpr std::string_view ending = ".html";
    // Without a slash rfind gives npos, and adding one wraps to 0, so the whole text is taken as
    // the page. A page without the ending gives an empty name, which ReadPayment skips.
    const std::string page = url.substr(url.rfind('/') + 1);
    return page.ends_with(ending) ? page.substr(0, page.size() - ending.size()) : "";
}

CanvasPayment ReadPayment(const Json& json) {
    CanvasPayment payment{.id = json.at("id").get<std::string>(), .status = ""};
    for (const Json& action : json.at("actions")) {
        // Other kinds of action are passed over. The last charge decides, and without one the
        // status stays empty.
        if (action.at("type") == "charge") payment.status = action.at("status").get<std::string>();
    }
    for (const Json& item : json.at("items")) {
        const std::string product = ProductOf(item.at("product").get<std::string>());
        // Adds up, so a product listed as two items of 1 and 2 counts 3.
        if (!product.empty()) payment.products[product] += item.at("quantity").get<int>();
    }
    return payment;
}

std::optional<std::vector<CanvasProduct>> ReadProducts(const std::string& body) {
    std::vector<CanvasProduct> products;
    // Kept in a variable because at() returns a reference into it; looping over a temporary's part
    // could leave that reference dangling.
    const Json answer = ParseJson(body);
    for (const Json& one : answer.at("products")) {
        products.push_back({.id = one.at("id").get<std::string>(),
                            .title = one.value("title", ""),
                            .description = one.value("description", ""),
                            .dollars = one.at("price").get<double>()});
    }
    // An empty list counts as no answer, so the shop reports that it has no products. ReadPayments
    // differs: having no payments is a valid answer there.
    if (products.empty()) return {};
    return products;
}

std::optional<NewCanvasPayment> ReadNewPayment(const std::string& body) {
    const Json json = ParseJson(body);
    return NewCanvasPayment{json.at("paymentId").get<std::string>(), json.at("productUrl").get<std::string>()};
}

std::optional<bool> ReadSuccess(const std::string& body) { return ParseJson(body).at("success").get<bool>(); }

std::optional<std::vector<CanvasPayment>> ReadPayments(const std::string& body) {
    std::vector<CanvasPayment> payments;
    const Json answer = ParseJson(body);
    for (const Json& one : answer.at("payments")) payments.push_back(ReadPayment(one));
    return payments;
}

}  // namespace

std::optional<CanvasPayment> CanvasPayment::Read(const std::string& json) {
    try {
        return ReadPayment(ParseJson(json));
    } catch (const std::exception&) {
        // The caller can't tell a broken answer from a missing one; the store takes both as a
        // refusal.
        return {};
    }
}

void PricePoints::Read(const std::string& graphAnswer) {
    const Json answer = ReadJson(graphAnswer);
    if (!answer.is_object() || !answer.contains("payment_mobile_pricepoints")) return;
    const Json& found = answer["payment_mobile_pricepoints"];
    // Gives an empty text for a missing key or a value of another type, where a plain get would
    // throw.
    const auto text = [](const Json& json, const char* key) {
        return json.is_object() && json.contains(key) && json[key].is_string() ? json[key].get<std::string>() : "";
    };
    // The order matters: the predicted country is read last and replaces the other when both are
    // told.
    for (const char* key : {"mobile_country", "predicted_mobile_country"}) {
        if (const std::string told = text(found, key); !told.empty()) country = told;
    }
    if (!found.is_object() || !found.contains("pricepoints") || !found["pricepoints"].is_array()) return;
    // Cleared only once a new list is certain to be there. Until this point the old price points
    // stay, though the country may already be new.
    all.clear();
    for (const Json& one : found["pricepoints"]) {
        PricePoint point{text(one, "country"), text(one, "pricepoint_id"), text(one, "payer_amount"),
                         text(one, "currency")};
        // A point can't be chosen without its country and id; a missing amount or currency is let
        // through as empty text.
        if (!point.country.empty() && !point.id.empty()) all.push_back(std::move(point));
    }
}

std::vector<std::string> PricePoints::Countries() const {
    std::vector<std::string> countries;
    for (const PricePoint& point : all) {
        // Keeps the order in which the countries first appear.
        if (!std::ranges::count(countries, point.country)) countries.push_back(point.country);
    }
    return countries;
}

Question<std::vector<CanvasProduct>> CanvasPayments::GetProducts(const std::vector<std::string>& ids) {
    std::string list;
    // The comma goes before each id but the first: coins_1 and coins_2 become "coins_1,coins_2".
    for (const std::string& id : ids) list += (list.empty() ? "" : ",") + id;
    return {.page = Script("GetProducts"), .fields = {{"productIds", list}}, .read = ReadProducts};
}

Question<NewCanvasPayment> CanvasPayments::CreatePayment(const std::string& token, const std::string& product) {
    return {.page = Script("CreatePayment"),
            .fields = {{"accessToken", token}, {"productId", product}},
            .read = ReadNewPayment};
}

Question<bool> CanvasPayments::ProcessPayment(const std::string& token, const std::string& payment) {
    return {.page = Script("ProcessPayment"),
            .fields = {{"accessToken", token}, {"fbPaymentId", payment}},
            .read = ReadSuccess};
}

Question<std::vector<CanvasPayment>> CanvasPayments::GetPendingPayments(const std::string& token) {
    return {.page = Script("GetPendingPayments"), .fields = {{"accessToken", token}}, .read = ReadPayments};
}

Question<std::vector<CanvasPayment>> CanvasPayments::GetNonConsumablePayments(const std::string& token) {
    return {.page = Script("GetNonConsumablePayments"), .fields = {{"accessToken", token}}, .read = ReadPayments};
}
