#include "store/purchases/FacebookStoreManager.h"

#include <algorithm>
#include <cmath>
#include <iomanip>
#include <nlohmann/json.hpp>
#include <sstream>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Json.h"
#include "social/account/SocialManager.h"

using Quorvane::ShopProduct;
using Quorvane::SocialAnswer;

// ---- money

double CanvasCurrency::LocalPrice(double dollars) const {
    const auto units = static_cast<double>(std::max(minorUnits, 1LL));
    const auto exact = static_cast<float>((perDollar == 0 ? dollars : dollars * perDollar) * units);
    return std::nearbyint(exact) / units;
}

std::string CanvasCurrency::PriceText(double price) const {
    int decimals = minorUnits < 2 ? 0 : 1;
    for (long long units = minorUnits; units >= 20; units /= 10) ++decimals;
    std::ostringstream text;
    text << std::fixed << std::setprecision(decimals) << price;
    return text.str();
}

// Whatever can't be read leaves dollars.
CanvasCurrency CanvasCurrency::Read(const std::string& graphAnswer) {
    const Json answer = Json::parse(graphAnswer, nullptr, false);
    if (!answer.is_object() || !answer.contains("currency") || !answer["currency"].is_object()) return {};
    const Json& found = answer["currency"];
    try {
        return {.code = found.at("user_currency").get<std::string>(),
                .perDollar = found.at("usd_exchange_inverse").get<double>(),
                .minorUnits = std::max(found.at("currency_offset").get<long long>(), 1LL)};
    } catch (const std::exception&) {
        return {};
    }
}

// ---- the shop

Quorvane::SocialNetwork* FacebookStoreManager::Network() {
    SocialManager* social = SocialManager::Find();
    return social ? &social->Network() : nullptr;
}

std::string FacebookStoreManager::Token() {
    Quorvane::SocialNetwork* network = Network();
    return network && network->Session() ? network->Session()->token : "";
}

void FacebookStoreManager::Open(std::vector<Quorvane::CrossPlatformProduct> wanted) {
    if (Token().empty()) return onClosed("NotLoggedIn");
    std::vector<std::string> ids;
    for (const auto& product : wanted) ids.push_back(product.ReferenceName);
    Network()->Ask("me?fields=currency", [this, ids](const SocialAnswer& answer) {
        if (answer.error.empty()) currency = CanvasCurrency::Read(answer.result);
        Ask<std::vector<CanvasProduct>>(owner, CanvasPayments::GetProducts(ids), [this](const auto& products) {
            products ? TakeProducts(*products) : onClosed("NoProductsAvailable");
        });
    });
}

void FacebookStoreManager::TakeProducts(const std::vector<CanvasProduct>& products) {
    shelf.clear();
    for (const CanvasProduct& one : products) {
        const double price = currency.LocalPrice(one.dollars);
        shelf.push_back({.id = one.id,
                         .title = one.title,
                         .description = one.description,
                         .price = currency.PriceText(price) + " " + currency.code,
                         .priceDecimal = price,
                         .currency = currency.code});
    }
    onOpened(shelf);
    ProcessPendingPayments();
}

void FacebookStoreManager::Buy(const std::string& product, const std::string&) {
    isAsking = true;
    Ask<NewCanvasPayment>(owner, CanvasPayments::CreatePayment(Token(), product), [this, product](const auto& payment) {
        if (payment) return Pay(product, *payment);
        isAsking = false;
        onRefused(product, "PaymentNotCreated");
    });
}

void FacebookStoreManager::Pay(const std::string& product, const NewCanvasPayment& payment) {
    const auto shown = std::ranges::find(shelf, product, &ShopProduct::id);
    const Quorvane::SocialPayment asked{.productUrl = payment.productUrl,
                                        .requestId = payment.id,
                                        .title = shown != shelf.end() ? shown->title : product,
                                        .price = shown != shelf.end() ? shown->price : ""};
    Network()->Pay(asked, [this, product](const SocialAnswer& answer) {
        isAsking = false;
        const auto made = answer.error.empty() ? CanvasPayment::Read(answer.result) : std::nullopt;
        made ? Tell(*made) : onRefused(product, "UserCancelled");
    });
}

// Each product of a payment is a purchase of its own; the server is told once.
void FacebookStoreManager::Tell(const CanvasPayment& payment) {
    for (const auto& [product, quantity] : payment.products) {
        if (payment.status == "completed") {
            onPaid({.product = product, .transaction = payment.id + "/" + product, .quantity = quantity});
        } else if (payment.status == "failed") {
            onRefused(product, "PaymentFailed");
        } else if (payment.status == "initiated") {
            NotificationCenter::Post(NotificationType::FacebookPaymentInitiated);
        }
    }
    if (payment.status == "failed") Finish(payment.id + "/");
}

// Until then it is among the pending ones, and told again with each start.
void FacebookStoreManager::Finish(const std::string& transaction) {
    const std::string payment = transaction.substr(0, transaction.find('/'));
    Ask<bool>(owner, CanvasPayments::ProcessPayment(Token(), payment), {});
}

void FacebookStoreManager::ProcessPendingPayments() {
    Ask<std::vector<CanvasPayment>>(owner, CanvasPayments::GetPendingPayments(Token()), [this](const auto& payments) {
        if (!payments) return;
        for (const CanvasPayment& payment : *payments) Tell(payment);
    });
}
