/*
 * Plays a shop in which no money moves. Open fills the shelf from a table of products, and only
 * then can Buy find anything; Ask gets the player's answer, Charge writes the purchase to disk,
 * and Tell reports it through onPaid. A purchase stays on file until Finish, and TellUnfinished
 * reports those left over, so the receiver has to expect the same transaction more than once.
 * Subscriptions have a file of their own, with their beginning and end in seconds of UTC.
 */
#include "publisher_sdk/vendors/LocalShop.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "engine/base/Guid.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/ApiRequest.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {
namespace {

constexpr int longestShopAnswer = 10;  // seconds
constexpr double untilAgreement = 20;  // seconds

// A missing file or one that holds no array gives an empty array. Incomplete entries are dropped
// here, so the rest of the code may read both fields as strings without asking.
Json ReadPurchases() {
    const Json state = ReadJson(Files::Read(LocalShop::StateFile()).value_or("[]"));
    Json purchases = Json::array();
    if (!state.is_array()) return purchases;
    for (const Json& purchase : state) {
        const bool isWhole = purchase.is_object() && purchase.contains("transaction") && purchase.contains("product") &&
                             purchase["transaction"].is_string() && purchase["product"].is_string();
        if (isWhole) purchases.push_back(purchase);
    }
    return purchases;
}

// Checked like the purchases, entry by entry: one bad product doesn't cost the others their
// subscription.
Json ReadSubscriptions() {
    const Json state = ReadJson(Files::Read(LocalShop::SubscriptionsFile()).value_or("{}"));
    Json subscriptions = Json::object();
    if (!state.is_object()) return subscriptions;
    for (const auto& [product, one] : state.items()) {
        const bool isWhole = one.is_object() && one.contains("begun") && one.contains("ends") &&
                             one["begun"].is_number_integer() && one["ends"].is_number_integer();
        if (isWhole) subscriptions[product] = one;
    }
    return subscriptions;
}

// In the form of a real one.
ShopPurchase PaidFor(const std::string& product, const std::string& transaction) {
    const Json receipt = {{"Store", "LocalShop"}, {"TransactionID", transaction}, {"Payload", "A trial purchase"}};
    return {product, transaction, JsonText(receipt)};
}

struct Customer {
    std::string language;
    std::string currency;
};

// Where the player's phone would come from.
Customer FindCustomer() {
    constexpr std::array<std::array<const char*, 3>, 7> all = {{{"ar", "Arabic", "SAR"},
                                                                {"en", "English", "USD"},
                                                                {"fr", "French", "EUR"},
                                                                {"it", "Italian", "EUR"},
                                                                {"de", "German", "EUR"},
                                                                {"es", "Spanish", "EUR"},
                                                                {"pt", "Portuguese", "EUR"}}};
    const std::string code = TextOf(QVStateStore::Find()->Value("user", "user_language_code"));
    // The stored value may be a code or a name, "de" as well as "German". Whatever matches neither
    // gets the first row, Arabic with SAR.
    const auto found = std::ranges::find_if(all, [&](const auto& one) { return one[0] == code || one[1] == code; });
    const auto& customer = found == all.end() ? all[0] : *found;
    return {customer[1], customer[2]};
}

// 24.99 as "24.99 ر.س" or "24,99 €".
std::string PriceText(double price, const Json& currency) {
    // Rounded, because 19.99 * 100 falls just short of 1999 in a double and would be cut to 1998.
    // The last two digits are written one by one, so that 505 cents become 5, 0 and 5 and the zero
    // isn't lost.
    const long long cents = std::llround(price * 100);
    std::string amount = Text(cents / 100, currency.at("decimalSign").get<std::string>(), cents / 10 % 10, cents % 10);
    std::string text = currency.at("price");
    // Without "{0}" in the pattern, find gives npos and replace throws, which makes TryShelf
    // refuse the table.
    return text.replace(text.find("{0}"), 3, amount);
}

// Throws where the table isn't as it should be.
std::vector<ShopProduct> ReadShelf(const std::string& table, const std::vector<CrossPlatformProduct>& wanted) {
    const Json json = ParseJson(table);
    const Customer customer = FindCustomer();
    std::vector<ShopProduct> shelf;
    for (const Json& product : json.at("products")) {
        const std::string id = product.at("productId");
        // The table knows products by their Android id, but the shelf takes the reference name,
        // and that is what Buy and the purchases use from then on. Products nobody asked for are
        // passed over.
        const auto asked = std::ranges::find(wanted, id, &CrossPlatformProduct::AndroidId);
        if (asked == wanted.end()) continue;
        // A wanted product without a price in this currency throws and so costs the whole table,
        // not just its own place.
        const double price = product.at("priceDecimal").at(customer.currency);
        shelf.push_back({.id = asked->ReferenceName,
                         .title = product.at("title").at(customer.language),
                         .description = product.at("title").at(customer.language),
                         .price = PriceText(price, json.at("currencies").at(customer.currency)),
                         .priceDecimal = price,
                         .currency = customer.currency,
                         .type = asked->type});
    }
    return shelf;
}

// Nothing means an unreadable table and lets the caller try another source. A good table with none
// of the wanted products gives an empty shelf instead, which still counts as found.
std::optional<std::vector<ShopProduct>> TryShelf(const std::string& table,
                                                 const std::vector<CrossPlatformProduct>& wanted) {
    try {
        return ReadShelf(table, wanted);
    } catch (const std::exception& error) {
        Log::Warning("That is no table of products: ", error.what());
        return {};
    }
}

}  // namespace

std::unique_ptr<ShopService> ShopService::Make(Component& owner) {
    return makeOther ? makeOther(owner) : std::make_unique<LocalShop>(owner);
}

LocalShop::LocalShop(Component& ownOwner)
    : owner(ownOwner), purchases(ReadPurchases()), subscriptions(ReadSubscriptions()) {}

std::string LocalShop::StateFile() { return Files::DataFolder() + "/shop.json"; }
std::string LocalShop::SubscriptionsFile() { return Files::DataFolder() + "/subscriptions.json"; }

void LocalShop::Open(std::vector<CrossPlatformProduct> products) { owner.Start(FetchProducts(std::move(products))); }

Routine LocalShop::FetchProducts(std::vector<CrossPlatformProduct> wanted) {
    co_await NextFrame();  // as the real one, it never answers within the call
    std::optional<std::vector<ShopProduct>> found;
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    if (config && !config->apiHost.empty()) {
        const auto answer =
            ApiRequest::Send(owner, {.url = config->apiHost + "/products", .longestSeconds = longestShopAnswer});
        co_await Until([&answer] { return answer->Completed(); });
        if (const auto* body = std::get_if<std::string>(&answer->Result()->outcome)) found = TryShelf(*body, wanted);
    }
    // The table among the assets serves when no host is set, the request brought no text, or its
    // text was no table.
    if (!found) found = TryShelf(Files::Read("assets/settings/LocalShop.json").value_or(""), wanted);
    if (!found) {
        onClosed("NoProductsAvailable");
        co_return;
    }
    // The shelf must stand before unfinished purchases are told, since Tell looks there to see
    // whether one is a subscription.
    shelf = std::move(*found);
    onOpened(shelf);
    TellUnfinished();
}

void LocalShop::TellUnfinished() {
    // Goes through a copy, because onPaid may call Finish at once, and that erases from the list
    // being walked.
    for (const Json& paid : Json(purchases)) {
        const std::string transaction = paid["transaction"];
        // A payment still waiting for agreement is on file already but must not be told early. The
        // set of these isn't written to disk, so after a restart such a purchase is told like any
        // other.
        if (!unagreed.contains(transaction)) Tell(PaidFor(paid["product"], transaction));
    }
}

void LocalShop::Repeat() { owner.Start(RepeatSoon()); }

Routine LocalShop::RepeatSoon() {
    co_await NextFrame();
    TellUnfinished();
}

void LocalShop::Buy(const std::string& product, const std::string&) { owner.Start(Ask(product)); }

// Takes the product by value, since the routine outlives the call that started it.
Routine LocalShop::Ask(std::string product) {
    co_await NextFrame();
    const ShopProduct* found = Find(product);
    if (!found || IsSubscribed(product)) {
        onRefused(product, found ? "AlreadySubscribed" : "ProductUnavailable");
        co_return;
    }
    // Shared with the callback, which may be held and called after this routine has been stopped.
    const auto given = std::make_shared<std::optional<Answer>>();
    isAsking = true;
    if (askPlayer) {
        askPlayer(*found, [given](Answer answer) { *given = answer; });
    } else {
        *given = Answer::Pays;
    }
    co_await Until([&given] { return given->has_value(); });
    isAsking = false;
    switch (**given) {
        case Answer::Refuses:
            onRefused(product, "UserCancelled");
            break;
        case Answer::Pays:
            Tell(Charge(product));
            break;
        case Answer::PaysLater:
            // Charged and written now, told only after 20 seconds.
            owner.Start(TellPaid(Charge(product), untilAgreement));
            break;
        case Answer::LosesAnswer:
            // The purchase is on file but nobody hears of it now; it turns up with the next Repeat
            // or Open, as after a crash between paying and the answer.
            Charge(product);
            break;
    }
}

Routine LocalShop::TellPaid(ShopPurchase purchase, double secondsLater) {
    unagreed.insert(purchase.transaction);
    co_await RealSeconds(secondsLater);
    unagreed.erase(purchase.transaction);
    Tell(purchase);
}

// A subscription begins when the payment is agreed to.
void LocalShop::Tell(const ShopPurchase& purchase) {
    const ShopProduct* sold = Find(purchase.product);
    const bool isSubscription = sold && sold->type == ProductType::Subscription;
    // A purchase told again must leave a running subscription alone, or it would turn renewal back
    // on for a player who has ended it. A product no longer on the shelf is reported as paid
    // without this step.
    if (isSubscription && !IsSubscribed(purchase.product)) SetRenewed(purchase.product, true);
    onPaid(purchase);
}

// From here on the money is gone, whatever happens to the game.
ShopPurchase LocalShop::Charge(const std::string& product) {
    const std::string transaction = NewGuidWithHyphens();
    purchases.push_back({{"transaction", transaction}, {"product", product}});
    Files::Write(StateFile(), JsonText(purchases, 4) + "\n");
    return PaidFor(product, transaction);
}

// The pointer leads into the shelf and holds only until that is filled anew. Before the shop has
// opened it is null for every product.
const ShopProduct* LocalShop::Find(const std::string& product) const {
    const auto found = std::ranges::find(shelf, product, &ShopProduct::id);
    return found == shelf.end() ? nullptr : &*found;
}

void LocalShop::Finish(const std::string& transaction) {
    // Needs the array inside the Json, which ReadPurchases guarantees even for a broken file. An
    // unknown transaction removes nothing.
    std::erase_if(purchases.get_ref<Json::array_t&>(),
                  [&](const Json& purchase) { return purchase["transaction"] == transaction; });
    Files::Write(StateFile(), JsonText(purchases, 4) + "\n");
}

// ---- subscriptions

bool LocalShop::IsSubscribed(const std::string& product) const {
    const auto found = subscriptions.find(product);
    if (found == subscriptions.end()) return false;
    const long long ends = found->at("ends");
    // An end of 0 stands for a subscription that renews itself; any other is the first second in
    // which it no longer holds.
    return ends == 0 || Clock::UtcSeconds() < ends;
}

// Whoever ends it keeps it for the month that is paid.
void LocalShop::SetRenewed(const std::string& product, bool isRenewed) {
    const long long length = std::chrono::seconds(month).count();
    // A running subscription keeps its beginning, so its months don't shift; one that has run out,
    // or never was, begins now.
    const long long begun =
        IsSubscribed(product) ? subscriptions[product]["begun"].get<long long>() : Clock::UtcSeconds();
    // The end of the month now running. With a length of 100, a beginning at 1000 and now 1250,
    // 250 / 100 gives 2, plus 1 makes 3, and it ends at 1300. At exactly 1200 it is 1300 too, so a
    // month just begun counts in full.
    const long long endOfMonth = begun + ((Clock::UtcSeconds() - begun) / length + 1) * length;
    subscriptions[product] = {{"begun", begun}, {"ends", isRenewed ? 0 : endOfMonth}};
    Files::Write(SubscriptionsFile(), JsonText(subscriptions, 4) + "\n");
}

void LocalShop::ManageSubscription(const std::string& product) {
    const ShopProduct* sold = Find(product);
    if (!sold || !askAboutRenewal || !IsSubscribed(product)) return;
    const bool isRenewed = subscriptions[product]["ends"] == 0;
    // The answer may come much later. The handle is tested before anything of the shop is touched,
    // and the subscription is checked again, because SetRenewed would begin a new one, unpaid, if
    // it had run out meanwhile.
    askAboutRenewal(*sold, isRenewed, [this, self = Handle<Component>(owner), product](bool shallBe) {
        if (self && IsSubscribed(product)) SetRenewed(product, shallBe);
    });
}

void LocalShop::Restore(std::function<void(bool)> then) { owner.Start(RestoreSoon(std::move(then))); }

Routine LocalShop::RestoreSoon(std::function<void(bool)> then) {
    co_await NextFrame();
    // Read again from disk, so that what the file holds now counts and not what was in memory.
    subscriptions = ReadSubscriptions();
    // Only products on the shelf count, so before the shop has opened the answer is false.
    then(std::ranges::any_of(shelf, [this](const ShopProduct& product) { return IsSubscribed(product.id); }));
}

}  // namespace Quorvane
