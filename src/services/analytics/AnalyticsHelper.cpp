/*
 * Passes the game's reports on to the publisher SDK and to attribution, and looks after the
 * player's ids, the push messages and the check for the game server. Before an event goes out,
 * SendEvent and its neighbours refresh the player states, so that these are up to date when it is
 * tracked. Messages from the game set off the reports on purchases, log-in and language. What must
 * outlast a run lies in the preferences: whether push was registered, a push text not yet read,
 * and the id that the server last confirmed.
 */
#include "services/analytics/AnalyticsHelper.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/HttpMessages.h"
#include "core/net/Question.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/SocialPort.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "services/analytics/AttributionUAManager.h"
#include "services/analytics/PlayerStates.h"
#include "services/analytics/Records.h"
#include "services/analytics/SetCrmId.h"
#include "ui/text/StringExtension.h"

REGISTER(AnalyticsHelper);

using Quorvane::QuorvaneSDK;
using Quorvane::QVDataState;
using Quorvane::TextOf;
using Quorvane::WhileAlive;

namespace {

constexpr const char* pushKey = "HasBeenAskedForPushNotifications";
constexpr const char* pushTextKey = "CachedPushNotification";
constexpr const char* crmIdKey = "LastCrmId";
constexpr int levelForPush = 7;
constexpr double secondsBetweenLooks = 1;

// Counted from 0, and 0 as well when there is no launcher; callers add 1 where they need the
// level's number.
int CurrentLevelIndex() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    return launcher ? launcher->CurrentLevelIndex() : 0;
}

// That of the phone where advertisers get none.
std::string GetAdvertisingIdentifier() {
    using Quorvane::QVDeviceInfo;
    return QVDeviceInfo::Gaid.empty() ? QVDeviceInfo::AndroidId : QVDeviceInfo::Gaid;
}

// Gives nullptr when the shop doesn't list the id. OnPurchaseFailed only asks whether there is
// such a product.
const Quorvane::ShopProduct* FindProduct(std::string_view id) {
    const std::vector<Quorvane::ShopProduct>& products = QuorvaneSDK::Shop().ListAvailableProducts();
    const auto product = std::ranges::find(products, id, &Quorvane::ShopProduct::id);
    return product == products.end() ? nullptr : &*product;
}

// Campaigns choose players by their state.
void TellCampaigns(const QVDataState& player) {
    Quorvane::QVRecord texts;
    // The campaigns get all properties as text, the whole set at every change and not only what is
    // new.
    for (const auto& [key, value] : player.Properties()) texts.Append(key, TextOf(value));
    QuorvaneSDK::Crm().SetPlayerProperties(texts);
}

void KeepPush(const std::optional<Quorvane::QVRecord>& payload) {
    // There is room for one text: a newer push replaces one not yet read, while a push without a
    // text leaves it alone.
    const std::string text = payload ? TextOf(payload->Get("message")) : "";
    if (!text.empty()) QXPrefs::SetString(pushTextKey, text);
}

}  // namespace

void AnalyticsHelper::OnBegin() {
    Port<AnalyticsPort>::Register(this);
    QuorvaneSDK::Crm().OnPushNotificationReceived.Add(KeepPush);
    // Waits for the campaigns to be ready, sends the state as it is by then, and only then follows
    // its changes. Without that first sending, whatever was set earlier would stay untold until
    // the next change.
    QuorvaneSDK::Crm().CrmInitialized().OnTrue(WhileAlive(*this, [] {
        QVDataState& player = QuorvaneSDK::States()["player"];
        TellCampaigns(player);
        player.HasChanged.Add(TellCampaigns);
    }));

    using enum NotificationType;
    NotificationCenter::AddListener({this, &AnalyticsHelper::OnPurchaseSuccessful}, PurchaseSuccessful);
    NotificationCenter::AddListener({this, &AnalyticsHelper::OnPurchaseFailed}, PurchaseFailed);
    NotificationCenter::AddListener({this, &AnalyticsHelper::OnConnectivityChange}, ConnectivityChange);
    NotificationCenter::AddListener({this, &AnalyticsHelper::OnGameWon}, GameWon);
    NotificationCenter::AddListener({this, &AnalyticsHelper::OnUserDetails}, FB_RetrievedUserDetails);
    NotificationCenter::AddListener({this, &AnalyticsHelper::OnViewingMap}, ViewingMap);
    NotificationCenter::AddListener({this, &AnalyticsHelper::OnChangedLanguage}, ChangedLanguage);
}

// By now there is a player to tell of.
void AnalyticsHelper::OnStart() {
    PlayerStates::RefreshUser();
    GetCurrentState();
    AskForAddress();
    // Whoever was registered in an earlier run is registered anew with each start.
    if (QXPrefs::GetInt(pushKey) == 1) RegisterForPushAndLocalNotifications();
    const std::string id = GetAdvertisingIdentifier();
    // Sent only if the phone has an id and it differs from the one kept from the server's last
    // reply.
    if (!id.empty() && id != QXPrefs::GetString(crmIdKey)) Start(SetCrmIdOnServer(id));
}

void AnalyticsHelper::OnDestroy() {
    // Another instance that goes away must not clear the port of the one in use.
    if (IsTheInstance()) Port<AnalyticsPort>::Register(nullptr);
}

// ---- what the game reports

void AnalyticsHelper::GetCurrentState() { PlayerStates::Refresh(); }

void AnalyticsHelper::SendEvent(std::string_view name, const AnalyticsProperties& properties,
                                const EconomyChange& change) {
    // The refresh comes first, so the event doesn't go out with the state of an earlier moment.
    GetCurrentState();
    QuorvaneSDK::Analytics().TrackCustom(name, ToRecord(properties), ToChange(change));
}

void AnalyticsHelper::TrackEconomyChange(std::string_view action, int coinsChange, const EconomyChange& itemsGained) {
    // The coins always make the first entry, even when their change is 0, and the items follow.
    EconomyChange change = {{"hard", "coins", coinsChange}};
    change.insert(change.end(), itemsGained.begin(), itemsGained.end());
    // The level is sent counted from 1: index 6 goes out as 7.
    SendEvent(action, {{"current_level", CurrentLevelIndex() + 1}}, change);
}

void AnalyticsHelper::TrackItemExchange(const EconomyChange& change) {
    GetCurrentState();
    QuorvaneSDK::Analytics().TrackItemExchange(ToChange(change));
}

void AnalyticsHelper::TrackMilestone(const Milestone& milestone) {
    GetCurrentState();
    QuorvaneSDK::Analytics().TrackMilestone({.type = milestone.type,
                                             .name = milestone.name,
                                             .version = milestone.version,
                                             .level = milestone.level,
                                             .grade = milestone.grade},
                                            ToChange(milestone.change));
}

void AnalyticsHelper::TrackFtueCompleted(unsigned) { QuorvaneSDK::Analytics().TrackFtueCompleted(); }

void AnalyticsHelper::SendAttributionEvent(std::string_view name, const AnalyticsProperties& properties) {
    GetCurrentState();
    // These go to the attribution manager and not to the SDK's analytics, and they carry no
    // economy change.
    AttributionUAManager::SendEvent(name, ToRecord(properties));
}

void AnalyticsHelper::SendLevelAttribution(int levelNumber) {
    // Level 7 gives the event attributionlevel7Complete with the property Level set to 6: the name
    // counts from 1, the property from 0.
    SendAttributionEvent(Text("attributionlevel", levelNumber, "Complete"), {{"Level", Text(levelNumber - 1)}});
}

// ---- the account

void AnalyticsHelper::TrackConnect(int socialLoginCoinIncentive) {
    GetCurrentState();
    // This report carries the coins given for connecting; the one in OnUserDetails goes without
    // them.
    QuorvaneSDK::Analytics().TrackAuthConnect(Quorvane::AuthProvider::Facebook, Port<SocialPort>::Get().UserId(),
                                              {{"hard", "coins", socialLoginCoinIncentive}});
}

void AnalyticsHelper::SetServerUserId(const std::string& serverUserId) {
    // Two states hold the id, and both must be set for them to agree.
    for (const char* state : {"player", "user"}) QuorvaneSDK::States()[state].Set("server_id", serverUserId);
}

void AnalyticsHelper::SetEmail(const std::string& email) {
    // An empty address leaves the one already known in place.
    if (!email.empty()) QuorvaneSDK::States()["user"].Set("user_email", email);
}

void AnalyticsHelper::OnUserDetails() {
    PlayerStates::RefreshUser();
    GetCurrentState();
    QuorvaneSDK::Analytics().TrackAuthConnect(Quorvane::AuthProvider::Facebook, Port<SocialPort>::Get().UserId());
}

// Once it has an id there. A reply that fails is repeated with the next start.
Routine AnalyticsHelper::SetCrmIdOnServer(std::string id) {
    while (Port<SocialPort>::Get().ServerUserId().empty()) co_await RealSeconds(secondsBetweenLooks);
    Ask<std::string>(*this, SetCrmId(Port<SocialPort>::Get().ServerUserId(), id),
                     [](const std::optional<std::string>& reply) {
                         // Kept only when a reply has come. The next start compares it with the
                         // phone's id and sends nothing if they are equal.
                         if (reply) QXPrefs::SetString(crmIdKey, *reply);
                     });
}

// ---- the network

// Whether the game server can be reached at all; an error page is an answer, too.
void AnalyticsHelper::AskForAddress() {
    const auto answer = [this](const HttpReply& reply) {
        // Only the first answer of a run can report playing offline. Later checks, after the
        // connection has changed, use the same function but send no event.
        const bool isFirst = std::exchange(isFirstRetrievalOfIP, false);
        if (isFirst && !reply.HasArrived()) SendEvent("User: Play Offline");
    };
    SendHttpMessageGet(Servers::Url(Servers::gameServer, "ip.php"), answer, answer, *this);
}

void AnalyticsHelper::OnConnectivityChange(const Notification&) {
    // Losing the connection asks nothing; only its return does.
    if (ConnectivityPollManager::HasInternet()) AskForAddress();
}

// ---- purchases

void AnalyticsHelper::OnPurchaseSuccessful() {
    QuorvaneSDK::States()["user"].Set("user_currency", StatsManager::Currency());
}

void AnalyticsHelper::OnPurchaseFailed(const Notification& note) {
    const std::string product(note.Get<std::string_view>());
    // A product that the shop knows is taken to have failed because the player cancelled; an
    // unknown one is reported as lacking its product info.
    SendEvent(FindProduct(product) ? "IAP: Buy Fail due to cancelling" : "IAP: Buy Fail with no product info",
              {{"item", product}});
}

// ---- levels

// Whoever has come so far may want to hear of the game.
void AnalyticsHelper::OnGameWon() {
    // The index counts from 0, so winning at index 6 is the first to reach level 7. The stored
    // mark keeps later wins from registering again.
    if (CurrentLevelIndex() + 1 >= levelForPush && QXPrefs::GetInt(pushKey) != 1) {
        RegisterForPushAndLocalNotifications();
    }
}

// ---- news for the player

void AnalyticsHelper::RegisterForPushAndLocalNotifications() {
    // Marked before push is switched on, so the next win doesn't repeat it whatever comes of the
    // call; the next start does.
    QXPrefs::SetInt(pushKey, 1);
    QuorvaneSDK::Crm().EnablePush();
}

// What came while the game was open, which no phone shows then.
void AnalyticsHelper::OnViewingMap() {
    const std::string text = QXPrefs::GetString(pushTextKey);
    // The map may be viewed again while the message still waits to be read; the same text isn't
    // posted twice then, but a new one is.
    if (text.empty() || text == waitingPushText) return;
    waitingPushText = text;
    // The dialog may still be open when this manager is gone, so the function keeps a handle to
    // check and its own copy of the text.
    const auto forget = [self = Handle(this), text] {
        if (self) self->waitingPushText.clear();
        // Deletes only the text that was shown. If text B arrives while A is open, closing A
        // leaves B stored, and the next map view shows it.
        if (QXPrefs::GetString(pushTextKey) == text) QXPrefs::DeleteKey(pushTextKey);
    };
    // Both buttons forget the message, so it goes whichever way the player closes it.
    NotificationCenter::Post(NotificationType::UI_TellOnMap, ModalDialogInfo{.titleKey = "pushNotification.title",
                                                                             .textKey = StringExtension::ToUpper(text),
                                                                             .onOk = forget,
                                                                             .onCancel = forget});
}

void AnalyticsHelper::OnChangedLanguage() {
    PlayerStates::RefreshUser();
    GetCurrentState();
}
