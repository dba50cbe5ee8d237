// FacebookPayments_1_0: what is bought in the social network's own pages. Products and prices are those of the phone's
// shop on this desk.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/gameserver/GameServer.h"
#include "tools/devserver/socialnetwork/Graph.h"

namespace {

DevReply Reply(const Json& json) { return {.type = "application/json", .body = JsonText(json)}; }

// Empty when nobody holds the access token. CreatePayment answers that with a 403, while
// ProcessPayment and GetPendingPayments hand the empty id on to the world.
std::string Buyer(const DeskWorld& world, const DevRequest& request) {
    const auto person = world.OwnerOf(request.Field("accessToken"));
    return person ? person->id : "";
}

}  // namespace

DevReply GameServerPages::GetProducts(DeskWorld&, const DevRequest& request) {
    // Read anew for each request, so a changed price shows without a restart. Where the file is
    // missing, "{}" stands in and the list of products stays empty.
    const Json shop = ReadJson(Files::Read("assets/settings/LocalShop.json").value_or("{}"));
    Json products = Json::array();
    for (const Json& one : shop.value("products", Json::array())) {
        const std::string id = one.value("productId", "");
        const std::vector<std::string> wanted = request.List("productIds");
        // The answer follows the order of the shop's file, not that of the request, and an id that
        // the shop lacks is left out without an error.
        if (std::ranges::find(wanted, id) == wanted.end()) continue;
        // A product that is asked for must have a USD price and an English title in the file: on a
        // const Json the brackets add no missing key.
        products.push_back({{"id", id},
                            {"price", one["priceDecimal"]["USD"]},
                            {"title", one["title"]["English"]},
                            {"description", ""}});
    }
    return Reply({{"products", products}});
}

DevReply GameServerPages::CreatePayment(DeskWorld& world, const DevRequest& request) {
    const std::string buyer = Buyer(world, request);
    if (buyer.empty()) return {.status = 403, .body = "Log in first"};
    // The same address goes to the world and back to the game, so the stored payment and the
    // answer name the product alike: the id "coins" ends in "coins.html".
    const std::string url = Text("https://products.example/", request.Field("productId"), ".html");
    return Reply({{"paymentId", world.CreatePayment(buyer, url)}, {"productUrl", url}});
}

DevReply GameServerPages::ProcessPayment(DeskWorld& world, const DevRequest& request) {
    return Reply({{"success", world.FinishPayment(request.Field("fbPaymentId"), Buyer(world, request))}});
}

DevReply GameServerPages::GetPendingPayments(DeskWorld& world, const DevRequest& request) {
    Json payments = Json::array();
    for (const Payment& one : world.PendingPayments(Buyer(world, request))) payments.push_back(DescribePayment(one));
    return Reply({{"payments", payments}});
}

// Everything that is sold on this desk is used up.
DevReply GameServerPages::GetNonConsumablePayments(DeskWorld&, const DevRequest&) {
    return Reply({{"payments", Json::array()}});
}
