/*
 * Answers the social network's pages from the shared DeskWorld, which holds the people, sessions,
 * requests and payments; nothing is stored here. Graph takes the path below the root and tries the
 * pages in a fixed order: first those that work without a login, then the token, then pages about
 * whoever owns it. Each page copies what it needs out of the world and turns it into JSON. Lists
 * come under "data" and refusals under "error".
 */
#include "tools/devserver/socialnetwork/Graph.h"

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>
#include <tuple>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"

// Each payment has one action and one item, but both go into lists. The status is the caller's
// word and isn't read from the payment.
Json DescribePayment(const Payment& payment, const char* status) {
    const Json charge = {{"type", "charge"}, {"status", status}};
    const Json item = {{"product", payment.productUrl}, {"quantity", payment.quantity}};
    return {{"id", payment.id}, {"actions", Json::array({charge})}, {"items", Json::array({item})}};
}

namespace {

constexpr std::string_view root = "/socialnetwork/v3.0/";

DevReply Answer(const Json& json) { return {.type = "application/json", .body = JsonText(json)}; }
DevReply Data(Json list) { return Answer({{"data", std::move(list)}}); }
// A refusal sets no status of its own, so callers have to look for "error" in the body.
DevReply Refuse(std::string_view why) { return Answer({{"error", {{"message", why}}}}); }

// The header wins over the field: "Bearer abc" gives "abc". With any other header, or none,
// access_token is taken.
std::string TokenOf(const DevRequest& request) {
    constexpr std::string_view bearer = "Bearer ";
    const std::string header = request.Header("authorization");
    return header.starts_with(bearer) ? header.substr(bearer.size()) : request.Field("access_token");
}

Json Describe(const Person& person) { return {{"id", person.id}, {"name", person.name}}; }

// Everybody on this desk, for the card that asks who logs in.
DevReply People(const DeskWorld& world) {
    Json list = Json::array();
    for (const Person& person : world.People()) list.push_back(Describe(person));
    return Data(list);
}

DevReply LogIn(DeskWorld& world, const DevRequest& request) {
    const std::string token = world.LogIn(request.Field("id"));
    return token.empty() ? Refuse("Nobody has this id") : Answer({{"access_token", token}});
}

DevReply Picture(const std::string& id) {
    const auto face = Files::Read(Text("tools/devserver/world/faces/", id, ".png"));
    if (!face) return {.status = 404, .body = "Without a picture"};
    return {.type = "image/png", .body = *face};
}

// Together with InvitableFriends this splits the known friends in two: those with a player at the
// game server are here, the rest there. Ids that belong to nobody are in neither list.
DevReply Friends(const DeskWorld& world, const Person& me) {
    Json list = Json::array();
    for (const std::string& id : me.friends) {
        const auto known = world.FindPerson(id);
        if (known && world.Plays(id)) list.push_back(Describe(*known));
    }
    return Data(list);
}

// Who doesn't play yet, with pictures, without those whom the game names: ['12','34'].
DevReply InvitableFriends(const DeskWorld& world, const Person& me, const DevRequest& request) {
    const std::string excluded = request.Field("excluded_ids");
    Json list = Json::array();
    for (const std::string& id : me.friends) {
        const auto known = world.FindPerson(id);
        // The quotes belong to what is searched for, so that an excluded '1001' doesn't also
        // exclude an id 100.
        if (!known || world.Plays(id) || excluded.find(Text("'", id, "'")) != excluded.npos) continue;
        Json person = Describe(*known);
        // Built from the host that the game itself used, so the picture is fetched from this
        // server under a name that the game can reach. It leads back to Picture, which needs no
        // token.
        person["picture"]["data"]["url"] = Text("http://", request.Header("host"), root, id, "/picture");
        list.push_back(std::move(person));
    }
    return Data(list);
}

DevReply Requests(const DeskWorld& world, const Person& me) {
    Json list = Json::array();
    for (const FriendRequest& one : world.RequestsTo(me.id)) {
        const auto sender = world.FindPerson(one.from);
        // A sender who isn't among the people becomes an empty object, so "from" is there in any
        // case.
        list.push_back({{"id", one.id},
                        {"from", sender ? Describe(*sender) : Json::object()},
                        {"to", Describe(me)},
                        {"message", one.message},
                        {"data", one.data},
                        {"created_time", one.created}});
    }
    return Data(list);
}

DevReply SendRequests(DeskWorld& world, const Person& me, const DevRequest& request) {
    Json receivers = Json::array();
    // Unknown ids are left out without an error, and "to" names those who really got the request.
    // It is refused only if nobody is left.
    for (const std::string& id : request.List("to")) {
        if (!world.FindPerson(id)) continue;
        world.Send(
            {.id = {}, .from = me.id, .to = id, .message = request.Field("message"), .data = request.Field("data")});
        receivers.push_back(id);
    }
    return receivers.empty() ? Refuse("To nobody") : Answer({{"to", receivers}});
}

// What everybody on the desk pays with.
const Json riyals = {{"user_currency", "SAR"}, {"usd_exchange_inverse", 3.75}, {"currency_offset", 100}};

// What the phone's bill pays for, by country.
Json PricePoints() {
    Json points = Json::array();
    // The three entries share one type, which the braced list needs, so each country must have the
    // same count of amounts. These are text to keep their zeros: the first id becomes "SA_5.00".
    for (const auto& [country, currency, amounts] : {std::tuple{"SA", "SAR", std::array{"5.00", "10.00", "20.00"}},
                                                     std::tuple{"EG", "EGP", std::array{"20.00", "50.00", "100.00"}},
                                                     std::tuple{"AE", "AED", std::array{"5.00", "10.00", "25.00"}}}) {
        for (const char* amount : amounts) {
            points.push_back({{"country", country},
                              {"pricepoint_id", Text(country, "_", amount)},
                              {"payer_amount", amount},
                              {"currency", currency}});
        }
    }
    return {{"user_currency", "SAR"}, {"mobile_country", "SA"}, {"pricepoints", points}};
}

// The phone's company takes its time: such a payment has only begun, and is found among the pending ones later.
DevReply Pay(DeskWorld& world, const Person& me, const DevRequest& request) {
    const bool isByPhone = !request.Field("pricepoint_id").empty();
    // Both ways of paying mark the payment as paid and differ only in the status told. Hence one
    // by phone is "initiated" here, yet already among the pending ones.
    const auto payment = world.TakePayment(request.Field("request_id"), me.id, request.Number("quantity", 1));
    if (!payment) return Refuse("There is no such payment");
    return Answer(DescribePayment(*payment, isByPhone ? "initiated" : "completed"));
}

DevReply Graph(DeskWorld& world, const DevRequest& request) {
    // Needs a path that begins with the root, or the wrong part is cut off; AddGraphPages uses the
    // same constant.
    const std::string_view path = std::string_view(request.path).substr(root.size());
    // Up to the first slash, or all of it without one: "me/friends" gives "me", and "r17" stays
    // "r17".
    const std::string_view subject = path.substr(0, path.find('/'));
    // These three come before the token is looked at, since whoever is about to log in has none
    // yet.
    if (path == "people") return People(world);
    if (path == "login") return LogIn(world, request);
    if (path.ends_with("/picture")) return Picture(std::string(subject));

    const auto me = world.OwnerOf(TokenOf(request));
    if (!me) return Refuse("Log in first");
    // Here the subject is the id of a request, such as "r17". Below the check for "me" it would be
    // refused as somebody else. The same holds for the three pages that follow.
    if (request.Field("method") == "delete") {
        return world.DeleteRequest(subject, me->id) ? Answer({{"success", true}}) : Refuse("There is no such request");
    }
    if (path == "apprequests") return SendRequests(world, *me, request);
    if (path == "payments") return Pay(world, *me, request);
    if (path == "share") return Answer({{"success", true}});  // the journal shows it
    if (subject != "me" && subject != me->id) return Refuse("That is somebody else");
    // Has to come before the plain "me", which would answer with the person and without the price
    // points.
    if (path == "me" && request.Field("fields") == "payment_mobile_pricepoints") {
        return Answer({{"payment_mobile_pricepoints", PricePoints()}});
    }
    if (path == "me") return Answer({{"id", me->id}, {"name", me->name}, {"email", me->email}, {"currency", riyals}});
    if (path.ends_with("/friends")) return Friends(world, *me);
    if (path.ends_with("/invitable_friends")) return InvitableFriends(world, *me, request);
    if (path.ends_with("/apprequests")) return Requests(world, *me);
    return Refuse("There is no such page");
}

}  // namespace

void AddGraphPages(DevServer& server, const std::shared_ptr<DeskWorld>& world) {
    server.Add(std::string(root), [world](const DevRequest& request) { return Graph(*world, request); });
}
