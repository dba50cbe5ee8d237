/*
 * Speaks to the development server in place of the social network. Each request runs through
 * Transfer, a routine of the owner, which sends it and hands what Read makes of the reply to the
 * callback. Where somebody has to choose people, ShowCard fetches them first, and the end of the
 * card starts the request proper. Start comes before all else, since it sets the root of every
 * address. The session lives in memory and in a file, and Transfer signs with whichever one is
 * open when the request goes out.
 */
#include "publisher_sdk/vendors/LocalSocialNetwork.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "publisher_sdk/vendors/LocalShop.h"

namespace Quorvane {
namespace {

std::string SessionFile() { return Files::DataFolder() + "/socialnetwork.json"; }

// What the network itself complains about stands in a good page. Long lists come every few seconds: whoever asked reads
// them, and nobody does it twice.
SocialAnswer Read(const HttpReply& reply) {
    // Nothing came back, so the server may have acted all the same; isLost tells the caller that.
    if (!reply.HasArrived()) return {.error = reply.error, .isLost = true};
    const std::string_view body = reply.body;
    // A body in braces without the word "error" in quotes goes on unparsed. One like {"data":
    // {"error": 1}} is parsed below, and still passes as a result, because only an "error" at the
    // top counts.
    if (body.starts_with('{') && body.ends_with('}') && body.find("\"error\"") == body.npos)
        return {.result = reply.body};
    const Json json = ReadJson(reply.body);
    if (!json.is_object()) return {.error = Text("Unreadable, with status ", reply.status), .isLost = true};
    if (json.contains("error")) return {.error = json["error"].is_object() ? TextIn(json["error"], "message") : "?"};
    return {.result = reply.body};
}

std::vector<SocialCard::Person> ReadPeople(const std::string& text) {
    std::vector<SocialCard::Person> people;
    const Json json = ReadJson(text);
    // Without "data" the list is empty, and the card shows nobody.
    if (!json.is_object() || !json.contains("data")) return people;
    for (const Json& person : json["data"]) people.push_back({TextIn(person, "id"), TextIn(person, "name")});
    return people;
}

std::string Join(const std::vector<std::string>& ids) {
    std::string list;
    // The comma stands before every id but the first: "7" and "9" make "7,9", and no ids make an
    // empty text.
    for (const std::string& id : ids) list += (list.empty() ? "" : ",") + id;
    return list;
}

}  // namespace

std::unique_ptr<SocialNetwork> SocialNetwork::Make(Component& owner) {
    return makeOther ? makeOther(owner) : std::make_unique<LocalSocialNetwork>(owner);
}

LocalSocialNetwork::LocalSocialNetwork(Component& ownOwner) : owner(ownOwner) {
    // A missing file reads as an empty object, which has no token and so opens no session.
    const Json stored = ReadJson(Files::Read(SessionFile()).value_or("{}"));
    if (!stored.is_object() || TextIn(stored, "token").empty()) return;
    // The file keeps no permissions, so a session from an earlier run gets these two, whatever
    // LogIn was asked for.
    session = SocialSession{TextIn(stored, "userId"), TextIn(stored, "token"), {"user_friends", "email"}};
}

// A session that the network has forgotten is over, but not one that has begun since. Without a connection it can't say
// so.
void LocalSocialNetwork::Start(const std::string& graphRoot, std::function<void()> then) {
    root = graphRoot;
    // The token is copied now and compared when the answer comes: if "a" was asked about and a
    // login has brought "b" meanwhile, "b" stays. The callback runs after a failure too, so
    // whoever waits for the start goes on without a connection.
    const std::string asked = session ? session->token : "";
    owner.Start(Transfer("me", {}, [this, asked, then = std::move(then)](const SocialAnswer& answer) {
        if (answer.error == "Log in first" && session && session->token == asked) LogOut();
        then();
    }));
}

void LocalSocialNetwork::LogIn(const std::vector<std::string>& permissions,
                               std::function<void(const std::string& error)> then) {
    // Holds copies, since it runs long after LogIn has returned. Agreeing without choosing anybody
    // counts as cancelled, and of several only the first logs in.
    const auto choose = [this, permissions, then](SocialCard::End end, const std::vector<std::string>& chosen) {
        if (end == SocialCard::End::Failed) return then("The network is down");
        if (end == SocialCard::End::Refused || chosen.empty()) return then("Cancelled");
        const std::string user = chosen.front();
        owner.Start(Transfer("login", HttpFields{{"id", user}}, [=, this](const SocialAnswer& answer) {
            const Json result = ReadJson(answer.result);
            // The session opens before the callback, which therefore finds it in Session(). After
            // an error an earlier session stays as it was.
            if (answer.error.empty()) OpenSession(user, permissions, TextIn(result, "access_token"));
            then(answer.error);
        }));
    };
    ShowCard("people", {.people = {}, .then = choose});
}

// The people first, then the card, or none where they can't be had.
void LocalSocialNetwork::ShowCard(const std::string& peoplePath, SocialCard card) {
    // The card moves into the callback, which is mutable because the people are filled in only
    // there. Whoever calls leaves them empty.
    owner.Start(Transfer(peoplePath, {}, [card = std::move(card)](const SocialAnswer& answer) mutable {
        if (!answer.error.empty()) return card.then(SocialCard::End::Failed, {});
        if (!showCard) return card.then(SocialCard::End::Refused, {});
        card.people = ReadPeople(answer.result);
        showCard(card);
    }));
}

void LocalSocialNetwork::OpenSession(const std::string& userId, const std::vector<std::string>& permissions,
                                     const std::string& token) {
    session = SocialSession{userId, token, permissions};
    // Written at once, so the login holds even if the game ends abruptly.
    Files::Write(SessionFile(), JsonText(Json{{"userId", userId}, {"token", token}}));
}

void LocalSocialNetwork::LogOut() {
    // A request still waiting for its frame goes out without a token after this. The file has to
    // go as well, or the next start would bring the session back.
    session.reset();
    Files::Delete(SessionFile());
}

void LocalSocialNetwork::Ask(const std::string& path, const Then& then) { owner.Start(Transfer(path, {}, then)); }

void LocalSocialNetwork::Delete(const std::string& id, const Then& then) {
    // An empty form is still a form, so request.post is set; the {} in Ask means none at all.
    owner.Start(Transfer(id + "?method=delete", HttpFields{}, then));
}

void LocalSocialNetwork::Send(const SocialRequest& request, const Then& then) {
    // Refusing is no error here, unlike in LogIn and Pay: the error stays empty and the result
    // says "cancelled", so callers have to look into the result.
    const auto send = [this, request, then](SocialCard::End end, const std::vector<std::string>& chosen) {
        if (end == SocialCard::End::Failed) return then({.error = "The network is down"});
        if (end == SocialCard::End::Refused) return then({.result = R"({"cancelled": true})"});
        owner.Start(Transfer(
            "apprequests",
            HttpFields{
                {"to", Join(chosen)}, {"title", request.title}, {"message", request.message}, {"data", request.data}},
            then));
    };
    // With the receivers known no card is needed. The answer still comes later, because Transfer
    // waits a frame.
    if (!request.to.empty()) return send(SocialCard::End::Agreed, request.to);
    const char* people = request.data == "invite" ? "me/invitable_friends" : "me/friends";
    ShowCard(people, {.people = {}, .isLogin = false, .message = request.message, .then = send});
}

void LocalSocialNetwork::Share(const std::string& link) {
    ShowCard(
        "me/friends",
        {.people = {},
         .isLogin = false,
         .message = link,
         .then = [this, link](SocialCard::End end, const auto& chosen) {
             if (end == SocialCard::End::Agreed) {
                 // Nobody waits for the outcome, but Transfer calls its callback regardless, and
                 // an empty std::function would throw.
                 owner.Start(Transfer("share", HttpFields{{"to", Join(chosen)}, {"link", link}}, [](const auto&) {}));
             }
         }});
}

void LocalSocialNetwork::Post(const SocialPost& post, const Then& then) {
    // The same address as in Share, but the receiver is given, so no card is shown.
    owner.Start(Transfer("share",
                         HttpFields{{"to", post.to},
                                    {"link", post.link},
                                    {"name", post.name},
                                    {"caption", post.caption},
                                    {"description", post.description},
                                    {"picture", post.picture}},
                         then));
}

void LocalSocialNetwork::Pay(const SocialPayment& payment, const Then& then) {
    const auto charge = [this, payment, then](LocalShop::Answer answer) {
        if (answer == LocalShop::Answer::Refuses) return then({.error = "Cancelled"});
        // The server is charged, but the callback stays silent, as if the answer had been lost on
        // the way. Only a refusal keeps the payment from being sent.
        const bool isLost = answer == LocalShop::Answer::LosesAnswer;
        owner.Start(Transfer("payments",
                             HttpFields{{"product", payment.productUrl},
                                        {"request_id", payment.requestId},
                                        {"quantity", Text(payment.quantity)},
                                        {"pricepoint_id", payment.pricePoint}},
                             [then, isLost](const SocialAnswer& made) {
                                 if (!isLost) then(made);
                             }));
    };
    if (!LocalShop::askPlayer) return charge(LocalShop::Answer::Pays);
    ShopProduct shown;
    // The address of the product serves as its id. The decimal price and the currency keep their
    // defaults, so only the text of the price is worth showing.
    shown.id = payment.productUrl;
    shown.title = payment.title;
    shown.price = payment.price;
    LocalShop::askPlayer(shown, charge);
}

void LocalSocialNetwork::LogEvent(const std::string& name, const std::vector<std::pair<std::string, double>>& numbers) {
    std::string details;
    for (const auto& [key, number] : numbers) details += Text(" ", key, "=", number);
    Log::Info("The social network hears of ", name, details);
}

void LocalSocialNetwork::LogPurchase(double amount, const std::string& currency) {
    Log::Info("The social network hears of a purchase: ", amount, " ", currency);
}

// Takes everything by value, because the routine outlives the call and references would dangle. It
// also reads members after waiting, so this object has to outlive the owner's routines.
Routine LocalSocialNetwork::Transfer(std::string path, std::optional<HttpFields> form, Then then) {
    co_await NextFrame();  // as the real one, it never answers within the call
    // Root and path are joined as they are, so the root has to bring its own slash: "r/" and "me"
    // make "r/me".
    HttpRequest request{.url = root + path, .headers = {}, .totalSeconds = 20, .mayMove = false};
    if (form) request.post = Http::EncodeForm(*form);
    if (session) request.headers.push_back({"Authorization", "Bearer " + session->token});
    const HttpTransfer transfer(std::move(request));
    // The transfer lives in the routine's frame while it waits, so the reference in the condition
    // stays valid.
    co_await Until([&transfer] { return transfer.IsDone(); });
    then(Read(transfer.Reply()));
}

}  // namespace Quorvane
