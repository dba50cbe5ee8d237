#include "social/account/OnlineSteps.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "levels/MapStatus.h"
#include "map/MapSync.h"
#include "map/MapViewManager.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/inventory/Owed.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/ScreenFlowPort.h"
#include "social/account/DeviceId.h"
#include "social/account/FacebookHelper.h"
#include "social/account/SocialIncentive.h"
#include "social/account/SocialManager.h"
#include "social/questions/LoadMapStatus.h"
#include "social/questions/OfflineScores.h"
#include "social/questions/RegisterUser.h"
#include "social/questions/Scores.h"
#include "social/questions/UpdateUser.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/text/Localization.h"

REGISTER(OnlineSteps);

namespace {

constexpr const char* askedAboutKey = "AskedAboutFBId";

FacebookHelper& Session() { return *FacebookHelper::Instance(); }
SocialManager& Identity() { return *SocialManager::Instance(); }

// The device holds the journey of another account.
bool IsSomebodyElse(const std::string& person) {
    const std::string previous = FacebookHelper::PreviousFBId();
    return !person.empty() && !previous.empty() && previous != person;
}

// The server calls an account new only once. Where that answer was lost, or the power went before it was stored, the
// next one has to stand for it.
bool IsAnswerOverdue(const std::string& person) {
    if (person.empty() || FacebookHelper::PreviousFBId() == person || SocialIncentive::IsPaid()) return false;
    if (QXPrefs::GetString(askedAboutKey) == person) return true;
    QXPrefs::SetString(askedAboutKey, person);
    Preferences::SaveForGood();
    return false;
}

// Stored before the server is told the language, which shows it that the answer has arrived.
void PayGift(const RegisteredUser& user) {
    constexpr const char* reason = "gift of the makers";
    const int coins = Items::GiftOf(user.gift);
    if (coins <= 0 || !InventoryManager::Find()) return;
    const std::string id = user.giftId.empty() ? Owed::NewId(reason) : Text(reason, ' ', user.giftId);
    if (!Owed::Add({.id = id, .reason = reason, .reward = {.chest = {{{InventoryManager::Item::coins, coins}}}}}))
        return;
    Owed::Pay(id);
    Preferences::SaveForGood();
    Analytics::Get().TrackEconomyChange("gift", coins);
    Analytics::Get().SendEvent("Received Currency Gift", {{"giftAmount", coins}});
    NotificationCenter::Post(
        NotificationType::UI_TellOnMap,
        ModalDialogInfo{.titleKey = "virtualCurrencyGift.title",
                        .textKey = Format(Localization::Get("virtualCurrencyGift.text"), {Text(coins)}),
                        .isGift = true,
                        .held = "coins"});
}

}  // namespace

void OnlineSteps::OnBegin() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &OnlineSteps::GoOn}, FacebookInitialised);
    NotificationCenter::AddListener({this, &OnlineSteps::OnLoggedOut}, FB_LoggedOut);
    NotificationCenter::AddListener({this, &OnlineSteps::OnConnectivityChange}, ConnectivityChange);
}

OnlineFacts OnlineSteps::Facts() const {
    return {.isOnline = ConnectivityPollManager::HasInternet(),
            .isNetworkReady = Session().IsNetworkReady(),
            .isLoggingIn = Session().IsLoggingIn(),
            .wasLoggedIn = Session().WasLoggedInLastRun(),
            .user = Session().UserId(),
            .registered = registered,
            .isReporting = IsReporting(),
            .hasWaitingScores = OfflineScores::AnyToUpload(),
            .hasMetFriends = hasMetFriends,
            .isMapAwaited = !waitingForMap.empty(),
            .failed = failed};
}

// ---- what brings it on

void OnlineSteps::OnApplicationPause(bool isPaused) {
    if (!isPaused) TryAgain();
}

void OnlineSteps::OnConnectivityChange(const Notification& note) { note.Get<bool>() ? TryAgain() : AnswerAboutMap({}); }

void OnlineSteps::OnLoggedOut() {
    if (registered) registered = "";
    hasMetFriends = false;
    GoOn();
}

void OnlineSteps::LoadMapStatus(const std::function<void(const std::string& reply)>& onComplete) {
    waitingForMap.push_back(onComplete);
    GoOn();
}

void OnlineSteps::EndReport(bool isTaken) {
    --reportsRunning;
    if (!isTaken) failed.insert(OnlineStep::UploadScores);  // it has just refused one
    GoOn();
}

void OnlineSteps::UploadWaitingScores() {
    failed.erase(OnlineStep::UploadScores);
    GoOn();
}

// A login that was refused isn't asked for twice in a run.
void OnlineSteps::TryAgain() {
    std::erase_if(failed, [](OnlineStep step) { return step != OnlineStep::LogInAgain; });
    GoOn();
}

// Without a number at the server nothing else works.
Routine OnlineSteps::TryAgainLater() {
    co_await RealSeconds(60);
    TryAgain();
}

// ---- one after the other

void OnlineSteps::GoOn() {
    if (!steps.IsRunning()) steps = Start(TakeSteps());
}

Routine OnlineSteps::TakeSteps() {
    co_await NextFrame();  // whoever has changed something may not be ready with it
    while (true) {
        switch (NextOnlineStep(Facts())) {
            case OnlineStep::LogInAgain:
                failed.insert(OnlineStep::LogInAgain);
                LogInAgain();
                break;
            case OnlineStep::Register:
                co_await Register();
                break;
            case OnlineStep::UploadScores:
                co_await UploadScores();
                break;
            case OnlineStep::MeetFriends:
                co_await MeetFriends();
                break;
            case OnlineStep::AskForMap:
                co_await AskForMap();
                break;
            case OnlineStep::Wait:
            case OnlineStep::Done:
                cover.reset();
                if (failed.contains(OnlineStep::Register)) AnswerAboutMap({});
                co_return;
        }
    }
}

// ---- who plays

// The network's own screen would take the player out of a level. Until he rests on the map he is a guest.
void OnlineSteps::LogInAgain() {
    const auto logIn = [] {
        const bool isDue =
            ConnectivityPollManager::HasInternet() && Session().WasLoggedInLastRun() && Session().UserId().empty();
        if (isDue) Session().LogIn();
        return isDue;
    };
    WindowsManager* windows = WindowsManager::Find();
    windows ? windows->AddStepAfterLevel(logIn, Urgency::Decision) : void(logIn());
}

Routine OnlineSteps::Register() {
    const std::string person = Session().UserId();
    const bool isAnswerOverdue = IsAnswerOverdue(person);
    const auto& session = Identity().Network().Session();
    const auto reply = Ask(*this, RegisterUser(DeviceId(), session ? session->token : ""));
    co_await Until([&reply] { return reply->hasCome; });
    if (!reply->answer) {
        FailToRegister(person);
        co_return;
    }
    RegisteredUser user = *reply->answer;
    PayGift(user);
    user.isNewFacebookUser = user.isNewFacebookUser || isAnswerOverdue;
    if (!user.isNewFacebookUser) QXPrefs::DeleteKey(askedAboutKey);
    if (Session().UserId() != person) co_return;  // somebody else by now

    if (!IsSomebodyElse(person)) {
        Join(user, person, false);
        co_return;
    }
    Choice choice = Choice::None;
    co_await ChooseJourney(user.id, &choice);
    if (Session().UserId() != person) co_return;
    if (choice == Choice::None) {
        FailToRegister(person);
        co_return;
    }
    Join(user, person, choice == Choice::Account);
}

// Told once a run, and to whoever waits for it. Who does something else hears of it on the map, if it is still true.
void OnlineSteps::FailToRegister(const std::string& person) {
    failed.insert(OnlineStep::Register);
    if (!nextTry.IsRunning()) nextTry = Start(TryAgainLater());
    if (std::exchange(hasToldOfFailure, true) && !cover) return;
    Analytics::Get().SendEvent("Server error", {{"error", person.empty() ? "Error connecting with database anonymously"
                                                                         : "Error connecting with database"}});
    const char* textKey = IsSomebodyElse(person) ? "facebook.twoJourneys.failed" : "serverError.text";
    const auto tell = [self = Handle(this), textKey] {
        if (!self || !self->failed.contains(OnlineStep::Register)) return false;
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = "serverError.title", .textKey = textKey});
        return true;
    };
    WindowsManager* windows = cover ? nullptr : WindowsManager::Find();
    windows ? windows->AddStepAfterLevel(tell, Urgency::News, "server error") : void(tell());
}

// The other account gets what it hasn't sent yet. Then the new account's journey takes the place of its own; where it
// is the shorter one, the player decides.
Routine OnlineSteps::ChooseJourney(std::string serverId, Choice* choice) {
    const auto reply = Ask(*this, ::LoadMapStatus(serverId, {}));
    co_await Until([&reply] { return reply->hasCome; });
    const auto account = MapStatusData::Read(reply->answer.value_or(""));
    if (!account) co_return;

    Choice wish = Choice::Account;
    const MapViewManager* maps = MapViewManager::Find();
    if (maps && std::ssize(account->myScores) < maps->FurthestNode()) {
        const bool hasJustLoggedIn = cover.has_value();
        cover.reset();
        const auto answer = AskWhichJourney(*account, hasJustLoggedIn && !Port<ScreenFlowPort>::Get().IsInLevel());
        co_await Until([&answer] { return *answer != Choice::None || answer.use_count() == 1; });
        wish = *answer == Choice::None ? Choice::Device : *answer;  // the question has gone with its screen
    }
    // A running level is still played for the other journey.
    co_await Until([this] { return !Port<ScreenFlowPort>::Get().IsInLevel() && reportsRunning == 0; });
    cover.emplace();  // whoever has chosen hears of a failure
    if (OfflineScores::AnyToUpload()) co_await UploadScores();
    if (!OfflineScores::AnyToUpload() && reportsRunning == 0) *choice = wish;
}

std::shared_ptr<OnlineSteps::Choice> OnlineSteps::AskWhichJourney(const MapStatusData& account, bool atOnce) {
    const auto choice = std::make_shared<Choice>(Choice::None);
    const auto ask = [choice, account, person = Session().UserId()] {
        if (Session().UserId() != person) return false;  // logged out while it waited
        askWhichJourney(Journey::OfDevice(), Journey::OfAccount(account),
                        [choice](bool isAccount) { *choice = isAccount ? Choice::Account : Choice::Device; });
        return true;
    };
    WindowsManager* windows = atOnce ? nullptr : WindowsManager::Find();
    windows ? windows->AddStepAfterLevel(ask, Urgency::Decision) : void(ask());
    return choice;
}

// From here on the device's journey belongs to this player.
void OnlineSteps::Join(const RegisteredUser& user, const std::string& person, bool beginsAnew) {
    {
        Preferences::Transaction together;
        // A guest goes on as whoever was logged in here last. The device knows that better than the server, which may
        // have heard of a login that never came about.
        const bool isKnown =
            person.empty() && !FacebookHelper::PreviousFBId().empty() && !SocialManager::ServerUserId().empty();
        if (!isKnown) QXPrefs::SetString(SocialManager::serverIdKey, user.id);
        if (beginsAnew) {
            Analytics::Get().SendEvent("Facebook UserId changed",
                                       {{"previousFBId", FacebookHelper::PreviousFBId()}, {"newFBId", person}});
            if (MapViewManager* maps = MapViewManager::Find()) maps->ResetForNewPlayer();
            if (StatsManager* stats = StatsManager::Find()) stats->ResetForNewPlayer();
            ScreenStack::Newer().Reset();  // a level may wait there that this player hasn't reached
        }
        if (!person.empty()) FacebookHelper::SetPreviousFBId(person);
        if (!person.empty() && user.isNewFacebookUser) SocialIncentive::Pay();
    }
    registered = person;
    Analytics::Get().SetServerUserId(SocialManager::ServerUserId());
    hasMetFriends = false;
    Ask<std::string>(*this, UpdateLanguage(SocialManager::ServerUserId(), Localization::Language()), {});
    Identity().StartMonitoring();
    if (!person.empty()) return Analytics::Get().SendAttributionEvent("fBconnect", {{"FacebookId", person}});
    MapSync* sync = MapSync::Find();
    if (sync && waitingForMap.empty()) sync->QueryServer();
}

// ---- once the server knows the player

Routine OnlineSteps::UploadScores() {
    if (MapSync* sync = MapSync::Find()) sync->StartSyncIndicator();
    const std::map<int, int> sent = OfflineScores::ToUpload();
    const auto reply = Ask(*this, UploadOfflineScores(SocialManager::ServerUserId(), sent));
    co_await Until([&reply] { return reply->hasCome; });
    if (reply->answer) {
        OfflineScores::Strike(sent);
    } else {
        failed.insert(OnlineStep::UploadScores);
    }
    if (MapSync* sync = MapSync::Find()) sync->StopSyncIndicator();
}

// Whoever can't be told of them now is logged in all the same, and meets them later.
Routine OnlineSteps::MeetFriends() {
    const std::string person = Session().UserId();
    const auto areKnown = std::make_shared<std::optional<bool>>();
    Identity().GetFriendsUsingApp([areKnown](bool haveCome) { *areKnown = haveCome; });
    co_await Until([&areKnown] { return areKnown->has_value(); });
    if (Session().UserId() != person) co_return;
    hasMetFriends = areKnown->value();
    if (!hasMetFriends) failed.insert(OnlineStep::MeetFriends);
    NotificationCenter::Post(NotificationType::FB_LoggedIn);
}

// One answer is for all who wait for it.
Routine OnlineSteps::AskForMap() {
    const std::optional<std::string> asked = registered;
    const auto reply = Ask(*this, ::LoadMapStatus(SocialManager::ServerUserId(), Identity().FriendIds()));
    co_await Until([&reply] { return reply->hasCome; });
    if (registered == asked) AnswerAboutMap(reply->answer.value_or(""));
}

void OnlineSteps::AnswerAboutMap(const std::string& reply) {
    for (const auto& answer : std::exchange(waitingForMap, {})) answer(reply);
}
