/*
 * Runs the shop over two partners: the social network, which knows the currency and takes the
 * money, and the game server, which knows products and payments. Open gathers currency and
 * products, and TakeProducts fills the shelf from which later calls take titles and prices.
 * Purchase has the server create a payment, Pay shows it to the player, and Tell turns the outcome
 * into onPaid or onRefused. Payments found pending or restored go through Tell as well, so one
 * payment may be reported repeatedly until Finish confirms it.
 */
#include "store/purchases/FacebookStoreManager.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <iomanip>
#include <nlohmann/json.hpp>
#include <sstream>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "social/account/SocialManager.h"
#include "store/catalogue/CurrencyConverter.h"

using Quorvane::ShopProduct;
using Quorvane::SocialAnswer;

// ---- money

double CanvasCurrency::LocalPrice(double dollars) const {
    const auto units = static_cast<double>(std::max(minorUnits, 1LL));
    // The float drops the tiny error of the double product. 1.015 dollars at 100 units come out
    // just below 101.5; as a float that is 101.5, which rounds to 102 and gives 1.02.
    const auto exact = static_cast<float>((perDollar == 0 ? dollars : dollars * perDollar) * units);
    return std::nearbyint(exact) / units;
}

std::string CanvasCurrency::PriceText(double price) const {
    // Counts the digits the minor unit needs: 1 gives none, 10 gives one, 100 gives two and 1000
    // gives three.
    int decimals = minorUnits < 2 ? 0 : 1;
    for (long long units = minorUnits; units >= 20; units /= 10) ++decimals;
    std::ostringstream text;
    text << std::fixed << std::setprecision(decimals) << price;
    return text.str();
}

// Whatever can't be read leaves dollars.
CanvasCurrency CanvasCurrency::Read(const std::string& graphAnswer) {
    const Json answer = ReadJson(graphAnswer);
    if (!answer.is_object() || !answer.contains("currency") || !answer["currency"].is_object()) return {};
    const Json& found = answer["currency"];
    try {
        // All or nothing: if one field is missing or of the wrong type, the defaults stand, so a
        // foreign code is never paired with dollar amounts.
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
    // A token also proves that there is a network, which is why Network() is used below without a
    // check.
    if (Token().empty()) return onClosed("NotLoggedIn");
    std::vector<std::string> ids;
    for (const auto& product : wanted) ids.push_back(product.ReferenceName);
    // Nobody waits for this answer; the shop can open before the price points are known.
    Network()->Ask("me?fields=payment_mobile_pricepoints", [this](const SocialAnswer& answer) {
        if (answer.error.empty()) pricePoints.Read(answer.result);
    });
    Network()->Ask("me?fields=currency", [this, ids](const SocialAnswer& answer) {
        if (answer.error.empty()) currency = CanvasCurrency::Read(answer.result);
        // Asked only after the currency's answer, since TakeProducts works out prices with it. If
        // that answer was an error, the currency known so far is used.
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
    // The products are announced before the pending payments, so that onPaid doesn't name goods
    // the listener hasn't been told of.
    onOpened(shelf);
    ProcessPendingPayments();
}

void FacebookStoreManager::Buy(const std::string& product, const std::string&) { Purchase(product, 1); }

void FacebookStoreManager::Purchase(const std::string& product, int quantity, const std::string& pricePointId) {
    // Stays set from here until the payment can't be created or the network has answered in Pay.
    isAsking = true;
    Ask<NewCanvasPayment>(owner, CanvasPayments::CreatePayment(Token(), product), [=, this](const auto& payment) {
        if (!payment) {
            isAsking = false;
            return onRefused(product, "PaymentNotCreated");
        }
        // Has to outlive `shown`, which may point into it.
        const std::vector<ShopProduct> points = GetIAPProductsFromPricePoints();
        // An empty id finds nothing, as PricePoints::Read keeps no point without one. The price
        // then comes from the shelf.
        const auto point = std::ranges::find(points, pricePointId, &ShopProduct::id);
        const ShopProduct* shown = point != points.end() ? &*point : Shown(product);
        Pay(product, {.productUrl = payment->productUrl,
                      .requestId = payment->id,
                      .title = Shown(product) ? Shown(product)->title : product,
                      .price = shown ? shown->price : "",
                      .quantity = quantity,
                      .pricePoint = pricePointId});
    });
}

// The pointer leads into the shelf and holds only until TakeProducts fills it again.
const ShopProduct* FacebookStoreManager::Shown(const std::string& product) const {
    const auto shown = std::ranges::find(shelf, product, &ShopProduct::id);
    return shown != shelf.end() ? &*shown : nullptr;
}

void FacebookStoreManager::Pay(const std::string& product, const Quorvane::SocialPayment& asked) {
    Network()->Pay(asked, [this, product](const SocialAnswer& answer) {
        // Cleared before the outcome is told, so that listeners no longer see the shop as asking.
        isAsking = false;
        // An error and an unreadable answer end alike, as a refusal by the player.
        const auto made = answer.error.empty() ? CanvasPayment::Read(answer.result) : std::nullopt;
        made ? Tell(*made) : onRefused(product, "UserCancelled");
    });
}

std::vector<ShopProduct> FacebookStoreManager::GetIAPProductsFromPricePoints() const {
    std::vector<ShopProduct> products;
    for (const PricePoint& point : pricePoints.all) {
        if (point.country != pricePoints.country) continue;
        products.push_back({.id = point.id,
                            .title = point.amount,
                            .description = point.amount,
                            .price = Text(point.amount, " ", point.currency),
                            .priceDecimal = std::atof(point.amount.c_str()),
                            .currency = point.currency});
    }
    return products;
}

// Another country's money is compared in dollars. None while that can't be done.
int FacebookStoreManager::CoinsFor(const ShopProduct& pricePoint) const {
    const ShopProduct* one = Shown(coins);
    if (!one) return 0;
    const CurrencyConverter* converter = CurrencyConverter::Find();
    const auto worth = [&](const ShopProduct& product) {
        // Both sides are measured alike: in their own money if the currencies match, otherwise
        // both in dollars. Without a converter the worth is 0, and so is the result.
        if (one->currency == pricePoint.currency) return product.priceDecimal;
        IAPProduct priced;
        priced.priceDecimal = product.priceDecimal;
        return converter ? converter->ConvertToCurrencyUSD(priced, product.currency) : 0.0;
    };
    if (worth(*one) <= 0 || worth(pricePoint) <= 0) return 0;
    constexpr double most = 1'000'000, hair = 1e-6;  // 3.8 / 0.38 are ten
    // The cast cuts off, so at 0.5 a coin 4.99 buys 9. The hair saves quotients that land just
    // under a whole number, and the limit keeps the cast within an int when a coin is worth next
    // to nothing.
    return static_cast<int>(std::min(worth(pricePoint) / worth(*one) + hair, most));
}

// Each product of a payment is a purchase of its own; the server is told once.
void FacebookStoreManager::Tell(const CanvasPayment& payment) {
    for (const auto& [product, quantity] : payment.products) {
        if (payment.status == "completed") {
            // The product makes the transaction unique within its payment, as in "77/coins_3";
            // Finish cuts it off again at the first slash.
            onPaid({.product = product, .transaction = payment.id + "/" + product, .quantity = quantity});
        } else if (payment.status == "failed") {
            onRefused(product, "PaymentFailed");
        } else if (payment.status == "initiated" && begun.insert(payment.id).second) {
            NotificationCenter::Post(NotificationType::FacebookPaymentInitiated);
        }
    }
    // A failed payment has no goods to store, so it is finished here. A completed one waits until
    // Finish is called for it.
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

void FacebookStoreManager::RestorePayments(std::function<void(bool)> then) {
    // While one restore is under way, a further call returns at once and its `then` isn't run.
    if (std::exchange(isRestoring, true)) return;
    Ask<std::vector<CanvasPayment>>(owner, CanvasPayments::GetNonConsumablePayments(Token()),
                                    [this, then = std::move(then)](const auto& held) {
                                        // Cleared first, so that `then` may start another restore.
                                        isRestoring = false;
                                        const bool hasAny = held && !held->empty();
                                        if (hasAny) {
                                            // The goods are reported before the notification,
                                            // whose listeners can count on every onPaid having
                                            // been called.
                                            for (const CanvasPayment& payment : *held) Tell(payment);
                                            NotificationCenter::Post(NotificationType::FacebookPaymentsRestored);
                                        }
                                        if (then) then(hasAny);
                                    });
}
