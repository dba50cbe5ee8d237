/*
 * Holds the player's session with the social network and offers it to others through SocialPort.
 * OnBegin registers the port and the listeners, OnStart starts the network, and its callback sets
 * isNetworkReady. Both forms of LogIn go through RunLogin, which raises isLoggingIn so that a
 * second attempt is refused, and lets OnlineSteps try again after the answer. Names and ids of the
 * player come from SocialManager; kept here are the two flags, some preferences and the map from
 * network ids to server ids.
 */
#include "social/account/FacebookHelper.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "play/launch/LevelLauncher.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/OnlineSteps.h"
#include "social/account/SocialManager.h"
#include "social/questions/UpdateUser.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/text/Localization.h"

REGISTER(FacebookHelper);

namespace {

constexpr const char* connectedKey = "HasConnectedToFacebookInLastSession";
constexpr const char* lastUserKey = "LastFacebookUserId";
constexpr const char* previousUserKey = "PreviousFBId";

int LevelNumber() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // The index counts from 0 and the reported level from 1: index 4 is sent as 5. Without a
    // launcher it is 0, which no real level has.
    return launcher ? launcher->CurrentLevelIndex() + 1 : 0;
}

}  // namespace

SocialManager& FacebookHelper::Identity() { return *SocialManager::Instance(); }

std::string FacebookHelper::PreviousFBId() { return QXPrefs::GetString(previousUserKey); }
void FacebookHelper::SetPreviousFBId(const std::string& person) { QXPrefs::SetString(previousUserKey, person); }
bool FacebookHelper::IsLoggedIn() const { return Identity().IsLoggedIn(); }
std::string FacebookHelper::UserId() const { return Identity().UserId(); }
std::string FacebookHelper::FirstName() const { return SocialManager::Name(); }
std::string FacebookHelper::LastName() const { return SocialManager::Surname(); }
std::string FacebookHelper::Email() const { return SocialManager::Email(); }
std::string FacebookHelper::ServerUserId() const { return SocialManager::ServerUserId(); }
// Rests on the preference that LogIn sets to 1 and LogOut to 0, not on the live session, so it can
// be asked before the network has started.
bool FacebookHelper::WasLoggedInLastRun() const { return QXPrefs::GetInt(connectedKey) == 1; }
// The network counts as present when an address for it is set. Without one NewsScreen, for
// example, keeps its button hidden.
bool FacebookHelper::HasNetwork() const { return !Servers::Url(Servers::socialNetwork, "").empty(); }

bool FacebookHelper::HasPermission(std::string_view permission) const {
    const auto& session = Identity().Network().Session();
    // Without a session the answer is false, and the list of permissions isn't touched.
    return session && std::ranges::find(session->permissions, permission) != session->permissions.end();
}

void FacebookHelper::OnBegin() {
    using enum NotificationType;
    // The port is given this very object, so OnDestroy has to take it back.
    Port<SocialPort>::Register(this);
    NotificationCenter::AddListener({this, &FacebookHelper::OnGameWon}, GameWon);
    NotificationCenter::AddListener({this, &FacebookHelper::OnFinishedTutorial}, FinishedTutorial);
    NotificationCenter::AddListener({this, &FacebookHelper::OnChangedLanguage}, ChangedLanguage);
}

void FacebookHelper::OnDestroy() {
    // Only the instance in use clears the port; another one being destroyed must not take it away
    // from that one.
    if (IsTheInstance()) Port<SocialPort>::Register(nullptr);
}

void FacebookHelper::OnStart() {
    Identity().Network().Start(Servers::Url(Servers::socialNetwork, ""), [this] {
        // Set before the notification goes out, so that a listener who asks IsNetworkReady is told
        // yes.
        isNetworkReady = true;
        NotificationCenter::Post(NotificationType::FacebookInitialised);
        Identity().Network().LogEvent("fb_mobile_activate_app", {});
    });
}

// The network's own screen may have been left without an answer. One that comes later still counts.
void FacebookHelper::OnApplicationPause(bool isPaused) {
    // Without this an abandoned login would leave the flag up, and both forms of LogIn would go on
    // returning at once.
    if (!isPaused) isLoggingIn = false;
}

// ---- logging in and out

void FacebookHelper::RunLogin(std::vector<std::string> permissions,
                              std::function<void(const std::string& error)> then) {
    isLoggingIn = true;
    // The callback moves into the lambda, because the answer may come after RunLogin has returned.
    Identity().Network().LogIn(permissions, [this, then = std::move(then)](const std::string& error) {
        // Lowered before the callback runs, so that it may start another login. OnlineSteps comes
        // last, when the callback has already stored what it knows, and is told to try again after
        // a failure too.
        isLoggingIn = false;
        then(error);
        OnlineSteps::Instance()->TryAgain();
    });
}

void FacebookHelper::LogIn() {
    if (isLoggingIn) return;
    if (!ConnectivityPollManager::HasInternet()) return ModalDialogsManager::Say("facebookLogin.noInternet");
    RunLogin({"user_friends", "email"}, [this](const std::string& error) {
        // No error isn't enough, a user id must be there as well. If both are missing, the failure
        // is reported as "unknown".
        if (error.empty() && !UserId().empty()) {
            // Runs before the TryAgain that RunLogin calls as soon as this callback returns.
            OnlineSteps::Instance()->LetPlayerWait();
            QXPrefs::SetString(lastUserKey, UserId());
            QXPrefs::SetInt(connectedKey, 1);
            QXPrefs::Save();
            return;
        }
        Analytics::Get().SendEvent("Facebook Login Failed", {{"error", error.empty() ? "unknown" : error}});
        ModalDialogsManager::Say("facebook.login.failed");
    });
}

void FacebookHelper::LogIn(const std::string& specificPermission) {
    if (isLoggingIn || !ConnectivityPollManager::HasInternetWithErrorDisplay()) return;
    // Also after a "no": whoever waits goes on with what there is.
    RunLogin({specificPermission},
             [](const std::string&) { NotificationCenter::Post(NotificationType::FacebookPermissionsUpdated); });
}

// The device keeps the journey and goes on with it as a guest.
void FacebookHelper::LogOut() {
    Analytics::Get().SendEvent("Facebook Logout");
    // PreviousFBId is left alone, so the device still knows whose journey it holds. The
    // preferences are saved before the network's session ends, and listeners hear of it last, when
    // WasLoggedInLastRun already says no.
    QXPrefs::DeleteKey(lastUserKey);
    QXPrefs::SetInt(connectedKey, 0);
    QXPrefs::Save();
    Identity().Network().LogOut();
    Identity().StopMonitoring();
    NotificationCenter::Post(NotificationType::FB_LoggedOut);
}

// Only asks. The ok button starts the plain LogIn, which makes its own checks.
void FacebookHelper::ShowFacebookLoginRequired() {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "facebook.loginRequired.title",
                                             .textKey = "facebook.loginRequired.text",
                                             .okButtonTextKey = "facebook.login",
                                             .cancelButtonTextKey = "button.notNow",
                                             .onOk = [this] { LogIn(); }});
}

// ---- what others ask

std::string FacebookHelper::PictureAddress(const std::string& userId) const {
    return SocialManager::PictureAddress(userId);
}

void FacebookHelper::GetFacebookProfilePicture(const std::string& userId, const TakePicture& take) {
    Identity().GetFacebookProfilePicture(userId, take);
}

void FacebookHelper::MapFacebookIdToServerId(const std::string& userId, const std::string& serverId) {
    // A later answer for the same person replaces the earlier one. Somebody who was never put in
    // gives an empty string in either direction.
    friendIdsToServerUserIds[userId] = serverId;
}

std::string FacebookHelper::GetServerIdFromFacebookId(const std::string& facebookId) const {
    const auto known = friendIdsToServerUserIds.find(facebookId);
    return known == friendIdsToServerUserIds.end() ? "" : known->second;
}

std::string FacebookHelper::GetFacebookIdFromServerId(const std::string& serverUserId) const {
    // The map is keyed by network id, so the way back looks through it entry by entry. If two
    // entries shared a server id, the one whose network id sorts first would be returned.
    for (const auto& [facebookId, serverId] : friendIdsToServerUserIds) {
        if (serverId == serverUserId) return facebookId;
    }
    return {};
}

void FacebookHelper::LoadMapStatus(const std::function<void(const std::string& reply)>& onComplete) {
    OnlineSteps::Instance()->LoadMapStatus(onComplete);
}

void FacebookHelper::ShareLink(const std::string& link) { Identity().Network().Share(link); }

// ---- what it hears

void FacebookHelper::OnGameWon() {
    Identity().Network().LogEvent("fb_mobile_level_achieved", {{"fb_level", LevelNumber()}});
}

void FacebookHelper::OnFinishedTutorial() {
    // The tutorial may end before the network has started; the event is then dropped and not kept
    // for later.
    if (isNetworkReady) Identity().Network().LogEvent("fb_mobile_tutorial_completion", {{"fb_level", LevelNumber()}});
}

void FacebookHelper::OnChangedLanguage() {
    // Without an id on the game server there is nobody to update, so nothing is asked.
    if (!ServerUserId().empty()) Ask<std::string>(*this, UpdateLanguage(ServerUserId(), Localization::Language()), {});
}
