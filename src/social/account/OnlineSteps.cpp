// The steps from the first connection to the friends on the map. NextOnlineStep tells which one is due.
#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "levels/MapArithmetic.h"
#include "levels/MapStatus.h"
#include "map/MapViewManager.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/levels/LevelsManager.h"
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
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/text/Localization.h"
#include "ui/utils/UIUtils.h"

namespace {

using Item = InventoryManager::Item;

bool IsPlayingALevel() {
    const MenuState state = Port<ScreenFlowPort>::Get().CurrentState();
    return state == MenuState::Playing || state == MenuState::Paused;
}

int NodesPlayedHere() {
    const MapViewManager* maps = MapViewManager::Find();
    return maps ? maps->FurthestNode() : 0;
}

// The level that comes after so many nodes. The gate isn't one.
int LevelAfter(int nodes) {
    const int level = MapArithmetic::GetLevelNumberForMapNodeIndex(nodes);
    return level > 0 ? level : nodes + 1;
}

int StarsOf(const MapStatusData& journey) {
    int stars = 0;
    for (int node = 0; node < std::ssize(journey.myScores); ++node) {
        if (!MapArithmetic::IsMapNodeALevel(node)) continue;
        const int index = MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1;
        const int score = journey.myScores[static_cast<std::size_t>(node)];
        stars += static_cast<int>(LevelsManager::Instance().GetLevel(index).GetStarTypeFromScore(score));
    }
    return stars;
}

}  // namespace

OnlineFacts FacebookHelper::Facts() const {
    return {.isOnline = ConnectivityPollManager::HasInternet(),
            .isNetworkReady = isNetworkReady,
            .isLoggingIn = isLoggingIn,
            .wasLoggedIn = WasLoggedInLastRun(),
            .user = UserId(),
            .registered = registered,
            .isReporting = reportsRunning > 0,
            .hasWaitingScores = OfflineScores::AnyToUpload(),
            .hasMetFriends = hasMetFriends,
            .isMapAwaited = !waitingForMap.empty(),
            .failed = failed};
}

// A login that was refused isn't asked for twice in a run.
void FacebookHelper::TryAgain() {
    std::erase_if(failed, [](OnlineStep step) { return step != OnlineStep::LogInAgain; });
    GoOn();
}

// Without a number at the server nothing else works.
Routine FacebookHelper::TryAgainLater() {
    co_await RealSeconds(60);
    TryAgain();
}

void FacebookHelper::GoOn() {
    if (!steps.IsRunning()) steps = Start(TakeSteps());
}

Routine FacebookHelper::TakeSteps() {
    co_await NextFrame();  // whoever has changed something may not be ready with it
    while (true) {
        switch (NextOnlineStep(Facts())) {
            case OnlineStep::LogInAgain:
                failed.insert(OnlineStep::LogInAgain);
                LogIn();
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

// The server calls an account new only once. Where that answer was lost, or the power went before it was stored, the
// next one has to stand for it.
bool FacebookHelper::IsAnswerOverdue(const std::string& person) {
    if (person.empty() || PreviousFBId() == person || SocialIncentive::IsPaid()) return false;
    if (QXPrefs::GetString(askedAboutKey) == person) return true;
    QXPrefs::SetString(askedAboutKey, person);
    Preferences::SaveForGood();
    return false;
}

Routine FacebookHelper::Register() {
    const std::string person = UserId();
    const bool isAnswerOverdue = IsAnswerOverdue(person);
    const auto& session = Identity().Network().Session();
    const auto reply = Ask(*this, RegisterUser(DeviceId(), session ? session->token : ""));
    co_await Until([&reply] { return reply->hasCome; });
    if (!reply->answer) {
        FailToRegister(person);
        co_return;
    }
    RegisteredUser user = *reply->answer;
    PayGift(Items::GiftOf(user.gift));
    user.isNewFacebookUser = user.isNewFacebookUser || isAnswerOverdue;
    if (!user.isNewFacebookUser) QXPrefs::DeleteKey(askedAboutKey);
    if (UserId() != person) co_return;  // somebody else by now

    const bool isSomebodyElse = !person.empty() && !PreviousFBId().empty() && PreviousFBId() != person;
    if (!isSomebodyElse) {
        Join(user, person, false);
        co_return;
    }
    Choice choice = Choice::None;
    co_await ChooseJourney(user.id, &choice);
    if (UserId() != person) co_return;
    if (choice == Choice::None) {
        FailToRegister(person);
        co_return;
    }
    Join(user, person, choice == Choice::Account);
}

void FacebookHelper::FailToRegister(const std::string& person) {
    failed.insert(OnlineStep::Register);
    if (!nextTry.IsRunning()) nextTry = Start(TryAgainLater());
    // Once a run; and to whoever waits for it.
    if (std::exchange(hasToldOfFailure, true) && !cover) return;
    if (!person.empty() && !PreviousFBId().empty() && PreviousFBId() != person) {
        return NotificationCenter::Post(
            NotificationType::UI_ShowModalDialog,
            ModalDialogInfo{.titleKey = "serverError.title", .textKey = "facebook.twoJourneys.failed"});
    }
    const char* error =
        person.empty() ? "Error connecting with database anonymously" : "Error connecting with database";
    WindowsManager* windows = WindowsManager::Find();
    if (cover || !windows) return UIUtils::ShowServerError(error);
    // Who does something else hears of it on the map, if it is still true.
    Analytics::Get().SendEvent("Server error", {{"error", error}});
    windows->AddStepAfterLevel(
        [self = Handle<FacebookHelper>(*this)] {
            if (!self || !self->failed.contains(OnlineStep::Register)) return false;
            ModalDialogsManager::Say("serverError");
            return true;
        },
        Urgency::News);
}

// The device holds the journey of another account. That one gets what it hasn't sent yet. Then the new account's
// journey takes its place; where it is the shorter one, the player decides.
Routine FacebookHelper::ChooseJourney(std::string serverId, Choice* choice) {
    const auto reply = Ask(*this, ::LoadMapStatus(serverId, {}));
    co_await Until([&reply] { return reply->hasCome; });
    const auto account = MapStatusData::Read(reply->answer.value_or(""));
    if (!account) co_return;

    Choice wish = Choice::Account;
    if (std::ssize(account->myScores) < NodesPlayedHere()) {
        const bool hasJustLoggedIn = cover.has_value();
        cover.reset();
        const auto answer = AskWhichJourney(*account, hasJustLoggedIn && !IsPlayingALevel());
        co_await Until([&answer] { return *answer != Choice::None || answer.use_count() == 1; });
        wish = *answer == Choice::None ? Choice::Device : *answer;  // the question has gone with its screen
    }
    // A running level is still played for the other journey.
    co_await Until([this] { return !IsPlayingALevel() && reportsRunning == 0; });
    cover.emplace();  // whoever has chosen hears of a failure
    if (OfflineScores::AnyToUpload()) co_await UploadScores();
    if (!OfflineScores::AnyToUpload() && reportsRunning == 0) *choice = wish;
}

std::shared_ptr<FacebookHelper::Choice> FacebookHelper::AskWhichJourney(const MapStatusData& account, bool atOnce) {
    const auto choice = std::make_shared<Choice>(Choice::None);
    const StatsManager* stats = StatsManager::Find();
    const JourneysDialog::Journey here{LevelAfter(NodesPlayedHere()), stats ? stats->NumOfStarsInAllIslands() : 0};
    const JourneysDialog::Journey there{LevelAfter(static_cast<int>(account.myScores.size())), StarsOf(account)};
    const auto ask = [choice, here, there, person = Instance()->UserId()] {
        if (Instance()->UserId() != person) return false;  // logged out while it waited
        askWhichJourney(here, there,
                        [choice](bool isAccount) { *choice = isAccount ? Choice::Account : Choice::Device; });
        return true;
    };
    WindowsManager* windows = atOnce ? nullptr : WindowsManager::Find();
    windows ? windows->AddStepAfterLevel(ask, Urgency::Decision) : void(ask());
    return choice;
}

// From here on the device's journey belongs to this player.
void FacebookHelper::Join(const RegisteredUser& user, const std::string& person, bool beginsAnew) {
    {
        Preferences::Transaction together;
        // A guest goes on as whoever was logged in here last. The device knows that better than the server, which may
        // have heard of a login that never came about.
        const bool isKnown = person.empty() && !PreviousFBId().empty() && !ServerUserId().empty();
        if (!isKnown) QXPrefs::SetString(SocialManager::serverIdKey, user.id);
        if (beginsAnew) {
            Analytics::Get().SendEvent("Facebook UserId changed",
                                       {{"previousFBId", PreviousFBId()}, {"newFBId", person}});
            if (MapViewManager* maps = MapViewManager::Find()) maps->ResetForNewPlayer();
            if (StatsManager* stats = StatsManager::Find()) stats->ResetForNewPlayer();
            ScreenStack::Newer().Reset();  // a level may wait there that this player hasn't reached
        }
        if (!person.empty()) QXPrefs::SetString(previousUserKey, person);
        if (!person.empty() && user.isNewFacebookUser) SocialIncentive::Pay();
    }
    registered = person;
    Analytics::Get().SetServerUserId(ServerUserId());
    hasMetFriends = false;
    Ask<std::string>(*this, UpdateLanguage(ServerUserId(), Localization::Language()), {});
    Identity().StartMonitoring();
    if (!person.empty()) return Analytics::Get().SendAttributionEvent("fBconnect", {{"FacebookId", person}});
    MapViewManager* maps = MapViewManager::Find();
    if (maps && waitingForMap.empty()) maps->QueryServer();
}

// ---- coins

void FacebookHelper::PayGift(int coins) {
    InventoryManager* inventory = InventoryManager::Find();
    if (coins <= 0 || !inventory || !inventory->AddToItem("gift of the makers", Item::coins, coins)) return;
    Preferences::SaveForGood();  // the server has forgotten it already
    Analytics::Get().TrackEconomyChange("gift", coins);
    Analytics::Get().SendEvent("Received Currency Gift", {{"giftAmount", coins}});
    NotificationCenter::Post(
        NotificationType::UI_TellOnMap,
        ModalDialogInfo{.titleKey = "virtualCurrencyGift.title",
                        .textKey = Format(Localization::Get("virtualCurrencyGift.text"), {Text(coins)}),
                        .isGift = true,
                        .held = "coins"});
}

// ---- once the server knows the player

Routine FacebookHelper::UploadScores() {
    MapViewManager* maps = MapViewManager::Find();
    if (maps) maps->StartSyncIndicator();
    const std::map<int, int> sent = OfflineScores::ToUpload();
    const auto reply = Ask(*this, UploadOfflineScores(ServerUserId(), sent));
    co_await Until([&reply] { return reply->hasCome; });
    if (reply->answer) {
        OfflineScores::Strike(sent);
    } else {
        failed.insert(OnlineStep::UploadScores);
    }
    if (MapViewManager* still = MapViewManager::Find()) still->StopSyncIndicator();
}

Routine FacebookHelper::MeetFriends() {
    const std::string person = UserId();
    const auto haveCome = std::make_shared<bool>(false);
    Identity().GetFriendsUsingApp([haveCome] { *haveCome = true; });
    co_await Until([&haveCome] { return *haveCome; });
    if (UserId() != person) co_return;
    hasMetFriends = true;
    NotificationCenter::Post(NotificationType::FB_LoggedIn);
}

// One answer is for all who wait for it.
Routine FacebookHelper::AskForMap() {
    const std::optional<std::string> asked = registered;
    const auto reply = Ask(*this, ::LoadMapStatus(ServerUserId(), Identity().FriendIds()));
    co_await Until([&reply] { return reply->hasCome; });
    if (registered == asked) AnswerAboutMap(reply->answer.value_or(""));
}

void FacebookHelper::AnswerAboutMap(const std::string& reply) {
    for (const auto& answer : std::exchange(waitingForMap, {})) answer(reply);
}
