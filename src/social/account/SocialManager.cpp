/*
 * Keeps the player's identity in QXPrefs and asks the social network for friends, pictures and
 * requests. OnBegin makes the network and listens for logins and logouts: a login stores the
 * user's id and fetches the profile, a logout blanks what was stored and tells the game server.
 * Answers come through callbacks, perhaps after somebody else has logged in, so those about
 * friends and requests compare the id at the time of asking with the present one. Calls that need
 * the server's id are left out while none is stored.
 */
#include "social/account/SocialManager.h"

#include <chrono>
#include <future>
#include <nlohmann/json.hpp>

#include "core/downloads/ImageManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Json.h"
#include "services/analytics/AnalyticsHelper.h"
#include "social/questions/Scores.h"
#include "social/questions/UpdateUser.h"

REGISTER(SocialManager);

namespace {

constexpr const char* nameKey = "facebookName";
constexpr const char* surnameKey = "facebookSurname";
constexpr const char* emailKey = "facebookEmail";
constexpr const char* userIdKey = "facebookUserid";

// Null where there is none.
Json ListIn(const std::string& text) {
    const Json json = ReadJson(text);
    return json.is_object() && json.contains("data") && json["data"].is_array() ? json["data"] : Json();
}

// Gives an empty object where the part is missing or of another type, so that the caller can look
// for texts in it without a check.
Json Part(const Json& json, const char* key) {
    return json.contains(key) && json[key].is_object() ? json[key] : Json::object();
}

RequestInfo ReadRequest(const Json& json) {
    const Json from = Part(json, "from");
    const Json to = Part(json, "to");
    return {.requestID = TextIn(json, "id"),
            .senderID = TextIn(from, "id"),
            .senderName = TextIn(from, "name"),
            .recipientIDs = {TextIn(to, "id")},
            .recipientNames = {TextIn(to, "name")},
            .message = TextIn(json, "message"),
            .data = TextIn(json, "data"),
            .createdTime = TextIn(json, "created_time")};
}

// Without a list the result is nullopt, with an empty list an empty vector: {} gives the first,
// {"data":[]} the second. Listeners can thus tell a useless answer from having no requests.
SocialManager::Requests ReadRequests(const std::string& text) {
    const Json list = ListIn(text);
    if (!list.is_array()) return {};
    std::vector<RequestInfo> requests;
    for (const Json& one : list) {
        if (one.is_object()) requests.push_back(ReadRequest(one));
    }
    return requests;
}

}  // namespace

std::string SocialManager::Name() { return QXPrefs::GetString(nameKey); }
std::string SocialManager::Surname() { return QXPrefs::GetString(surnameKey); }
std::string SocialManager::Email() { return QXPrefs::GetString(emailKey); }
std::string SocialManager::FbUserId() { return QXPrefs::GetString(userIdKey); }
std::string SocialManager::ServerUserId() { return QXPrefs::GetString(serverIdKey); }

void SocialManager::OnBegin() {
    network = Quorvane::SocialNetwork::Make(*this);
    NotificationCenter::AddListener({this, &SocialManager::OnLoggedIn}, NotificationType::FB_LoggedIn);
    NotificationCenter::AddListener({this, &SocialManager::OnLoggedOut}, NotificationType::FB_LoggedOut);
}

std::string SocialManager::UserId() const { return network->Session() ? network->Session()->userId : ""; }
bool SocialManager::IsLoggedIn() const { return ConnectivityPollManager::HasInternet() && !UserId().empty(); }

// ---- the profile

void SocialManager::OnLoggedIn() {
    QXPrefs::SetString(userIdKey, UserId());
    QXPrefs::Save();
    network->Ask("me?fields=email,name", [this](const Quorvane::SocialAnswer& answer) {
        // A logout blanks the stored id, so a profile that arrives after it isn't saved.
        if (answer.error.empty() && !FbUserId().empty()) TakeProfile(answer.result);
    });
}

void SocialManager::TakeProfile(const std::string& text) {
    const Json json = ReadJson(text);
    if (!json.is_object()) return;
    if (const std::string name = TextIn(json, "name"); !name.empty()) {
        // Splits at the first blank: "Ann Lee" gives "Ann" and "Lee". In "Ann" there is none, so
        // blank becomes the size, 3, and the surname starts at min(4, 3) = 3 and is empty. Without
        // the second min, substr would throw for a start beyond the end.
        const std::size_t blank = std::min(name.find(' '), name.size());
        QXPrefs::SetString(nameKey, name.substr(0, blank));
        QXPrefs::SetString(surnameKey, name.substr(std::min(blank + 1, name.size())));
        QXPrefs::Save();
    }
    if (const std::string email = TextIn(json, "email"); !email.empty()) SetEmail(email);
    NotificationCenter::Post(NotificationType::FB_RetrievedUserDetails);
}

void SocialManager::SetEmail(const std::string& email) {
    // The profile brings the address at each login; an unchanged one ends here and costs neither a
    // save nor a call to the server.
    if (email == Email()) return;
    QXPrefs::SetString(emailKey, email);
    QXPrefs::Save();
    AnalyticsHelper::SetEmail(email);
    if (!email.empty() && !ServerUserId().empty()) Ask<std::string>(*this, UpdateEmail(ServerUserId(), email), {});
}

void SocialManager::OnLoggedOut() {
    // The server's id isn't among these facts, so the two calls below still have it.
    for (const char* fact : {userIdKey, emailKey, surnameKey, nameKey}) QXPrefs::SetString(fact, "");
    QXPrefs::Save();
    SaveNameOnServer({});
    if (!ServerUserId().empty()) Ask<std::string>(*this, ResetFbId(ServerUserId()), {});
    // With an empty list GetFriendsUsingApp asks again after the next login.
    friendIds.clear();
}

void SocialManager::SetName(const std::string& name) {
    QXPrefs::SetString(nameKey, name);
    QXPrefs::Save();
    SaveNameOnServer(name);
}

void SocialManager::SaveNameOnServer(const std::string& name) {
    // The leading :: picks the free function; inside the class, plain SetName would find the
    // member.
    if (!ServerUserId().empty()) Ask<std::string>(*this, ::SetName(ServerUserId(), name), {});
}

void SocialManager::ReportScore(int score) {
    if (!FbUserId().empty()) Ask<std::string>(*this, ReportFbScore(FbUserId(), score), {});
}

// ---- friends

void SocialManager::GetFriendsUsingApp(std::function<void(bool haveCome)> then) {
    const std::string self = UserId();
    // A guest, or a player whose friends are known, is answered before this method returns.
    // Callers must be ready for that.
    if (self.empty() || !friendIds.empty()) return then(true);
    network->Ask("me/friends?installed=true", [this, self, then](const Quorvane::SocialAnswer& answer) {
        // A list that belongs to an earlier user is dropped, but the caller is still told below,
        // so as not to wait forever.
        if (self == UserId()) {
            friendIds.clear();
            for (const Json& one : ListIn(answer.result)) {
                const std::string id = TextIn(one, "id");
                if (id.empty()) continue;
                // Ids 7 and 9 become "7,9". The comma depends on what is already there, so an
                // entry skipped for want of an id leaves no gap.
                friendIds += (friendIds.empty() ? "" : ",") + id;
                friendIdToName[id] = TextIn(one, "name");
            }
        }
        then(answer.error.empty());
    });
}

std::string SocialManager::GetFriendFirstNameForId(const std::string& socialId) const {
    const auto name = friendIdToName.find(socialId);
    // Without a blank, find gives npos and substr takes the whole name.
    return name == friendIdToName.end() ? "" : name->second.substr(0, name->second.find(' '));
}

std::string SocialManager::PictureAddress(const std::string& socialId) {
    constexpr int size = 100;
    const std::string root = Servers::Url(Servers::socialNetwork, "");
    return root.empty() || socialId.empty() ? "" : Text(root, socialId, "/picture?width=", size, "&height=", size);
}

void SocialManager::GetFacebookProfilePicture(const std::string& socialId,
                                              const std::function<void(bool, const Image&)>& then) {
    const std::string address = PictureAddress(socialId);
    if (address.empty()) return then(false, anonymousProfilePic);
    ImageManager::Instance().GetImage(address,
                                      [self = Handle(this), socialId, then](bool isGood, const PictureRef& picture) {
                                          // The manager may be gone when the picture arrives; the
                                          // handle is then empty and the caller gets the anonymous
                                          // picture.
                                          if (!isGood || !self) return then(false, anonymousProfilePic);
                                          self->pictures[socialId] = picture;
                                          then(true, picture->image);
                                      });
}

// ---- what friends have sent

void SocialManager::GetRequests(const std::function<void(const Requests&)>& then) {
    const std::string self = IsLoggedIn() ? UserId() : "";
    if (self.empty()) return then({});
    network->Ask(self + "/apprequests", [this, self, then](const Quorvane::SocialAnswer& answer) {
        if (!answer.error.empty() || self != UserId()) return then({});
        // Comparing the raw text spares the parsing. This holds because Read sets lastRequests and
        // readRequests together; whoever changes one must change the other.
        if (answer.result == lastRequests) return then(readRequests);
        Start(Read(answer.result, then));
    });
}

// Hundreds take as long as a frame: they are read beside it.
Routine SocialManager::Read(std::string requests, std::function<void(const Requests&)> then) {
    const std::string self = UserId();
    // The thread reads the text that the coroutine holds as its own parameter. It must stay
    // untouched until get has returned, and only then is it moved into lastRequests.
    std::future<Requests> reading = std::async(std::launch::async, [&requests] { return ReadRequests(requests); });
    co_await Until([&reading] { return reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    readRequests = reading.get();
    lastRequests = std::move(requests);
    // The user may have changed during the reading: the result is kept, but the caller gets
    // nothing.
    then(self == UserId() ? readRequests : Requests());
}

void SocialManager::DeleteRequest(const std::string& requestId, const Quorvane::SocialNetwork::Then& then) {
    if (!IsLoggedIn()) return then({.error = "Not logged in"});
    network->Delete(requestId, then);
}

void SocialManager::StartMonitoring() {
    // The flag goes first: if monitoring is stopped and started again while the loop still pauses,
    // that loop simply goes on and no second one starts.
    isMonitoring = true;
    if (!monitor.IsRunning()) monitor = Start(Monitor());
}

Routine SocialManager::Monitor() {
    while (isMonitoring) {
        bool hasCome = false;
        GetRequests([this, &hasCome](const Requests& requests) {
            hasCome = true;
            for (const auto& listener : OnReceivedRequests) listener(requests);
        });
        // The next question waits for this answer, so two never overlap, and the pause counts from
        // the answer on.
        co_await Until([&hasCome] { return hasCome; });
        co_await RealSeconds(MONITORING_TIME);
    }
}
