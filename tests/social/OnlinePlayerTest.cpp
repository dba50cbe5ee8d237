// One player on several devices and under several names, and what the servers hear of it.
#include <limits>

#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "social/questions/ForDevelopers.h"
#include "social/questions/InstallDate.h"
#include "social/questions/LoadScores.h"
#include "social/questions/UpdateUser.h"
#include "tests/ScreenFlow.h"
#include "tests/social/OnlineTest.h"

namespace {

using Item = InventoryManager::Item;

// Calls that merely tell the server something. Journal() leaves them out, so the expected lists
// needn't name them.
const std::vector<std::string> noNews = {"UpdateLanguage", "UpdateEmail", "ReportFbScore"};

// Plays journeys through logins, new devices, restarts and server faults, then compares what the
// game holds, what the server's world holds and which scripts were called on the way. A test acts
// through the helpers of OnlineTest, runs frames until a sign of the expected change appears, and
// mostly lets the online steps settle before it looks. Settle() alone isn't enough after
// LogInAs(), since the steps can count as done while a login is still open. Journal() hands out
// the calls since its last use, so it matters when a test asks for it.
class OnlinePlayerTest : public OnlineTest {
  protected:
    // What the game server has been asked since, without what it is only told.
    std::vector<std::string> Journal() {
        std::vector<std::string> scripts;
        const auto all = server.Journal();
        // The position is a member, so the next call goes on where this one ended, also past the
        // requests that were skipped.
        for (; read < all.size(); ++read) {
            const auto& [request, status, note] = all[read];
            if (!request.path.ends_with(".php")) continue;
            // Checked before the filter, so a failed UpdateEmail is noticed too. It is EXPECT
            // because gtest allows ASSERT only in functions that return void.
            EXPECT_EQ(status, 200) << request.path << " " << note;
            std::string script = request.path.substr(request.path.rfind('/') + 1);
            script.resize(script.size() - 4);
            if (std::ranges::find(noNews, script) == noNews.end()) scripts.push_back(script);
        }
        return scripts;
    }
    std::size_t read = 0;
};
using Scripts = std::vector<std::string>;

TEST_F(OnlinePlayerTest, GoesOnEverywhere) {
    // Offline first: nothing is asked, nothing is lost.
    Win(0, 500);
    Win(1, 700);
    for (int i = 0; i < 20; ++i) RunFrame();
    EXPECT_EQ(Journal(), Scripts{});
    SetOnline(true);
    ASSERT_TRUE(Settle());
    // Both offline wins travel in one upload, after the registration that gives the guest an id.
    EXPECT_EQ(Journal(), (Scripts{"RegisterUser_Mod", "UploadOfflineScores", "LoadMapStatus"}));
    const std::string guest = SocialManager::ServerUserId();
    EXPECT_EQ(world->FindPlayer(guest)->scores, (std::map<int, int>{{0, 500}, {1, 700}}));

    // The guest gets a name, and coins for it; the journey goes on.
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return !SocialManager::Email().empty(); }) && Settle());
    EXPECT_EQ(Journal(), (Scripts{"RegisterUser_Mod", "LoadMapStatus"}));
    EXPECT_EQ(SocialManager::ServerUserId(), guest);
    EXPECT_EQ(SocialManager::Name() + "|" + SocialManager::Surname(), "Hana|Tide");
    EXPECT_EQ(inventory->GetItemCount(Item::coins), 10);
    EXPECT_EQ(maps->Friends().size(), 4u);
    Win(2, 900);
    ASSERT_TRUE(Settle());
    EXPECT_EQ(Journal(), (Scripts{"ReportScore"}));

    // On a second device the journey of the account comes to the levels played there as a guest.
    StartOn("tablet");
    ASSERT_TRUE(Settle());
    Win(0, 1500);
    LogInAs("1005");
    // Nodes 0 to 2 were won on the phone, so the count becomes 3, though only node 0 was won here.
    // Where both have a score the better one stays: 1500 from here against the account's 500.
    ASSERT_TRUE(FramesUntil([&] { return NodesHere() == 3; }) && Settle());
    EXPECT_EQ(SocialManager::ServerUserId(), guest);
    EXPECT_EQ(stats->GetBestScoreForLeaderBoard(0), 1500);
    EXPECT_EQ(stats->GetBestScoreForLeaderBoard(2), 900);
    EXPECT_EQ(inventory->GetItemCount(Item::coins), 0) << "paid once for this account";

    // Another account begins anew; the first one finds everything as it was.
    ASSERT_TRUE(Settle());
    session->LogOut();
    LogInAs("1003");
    ASSERT_TRUE(FramesUntil([&] { return NodesHere() == 26; }) && Settle());
    EXPECT_NE(SocialManager::ServerUserId(), guest);
    // The 2 is the node of the last win, counted from 0; NodesHere() gives 3 for the same journey.
    EXPECT_EQ(std::ranges::count(maps->Friends(), FriendMapPosition{guest, "1005", 2}), 1) << "friends see each other";
    session->LogOut();
    // Messages from before could still be in the list and would end the wait below at once.
    screen.shown.clear();
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return !screen.shown.empty(); }));
    EXPECT_EQ(screen.shown.back().titleKey, "facebook.twoJourneys.title")
        << "the shorter journey is never taken silently";
    // Ok answers with true and takes the account's journey, so the 26 nodes here give way to its
    // 3. Cancel would keep what is here, as in the next test.
    screen.shown.back().onOk();
    ASSERT_TRUE(FramesUntil([&] { return NodesHere() == 3; }) && Settle());
    EXPECT_EQ(stats->GetBestScoreForLeaderBoard(0), 1500);
    EXPECT_EQ(world->FindPlayer(guest)->scores, (std::map<int, int>{{0, 1500}, {1, 700}, {2, 900}}));
}

TEST_F(OnlinePlayerTest, KeepsTheLongerJourneyWhoeverLogsIn) {
    Object::Create("windows").Add<WindowsManager>();  // the question doesn't wait for the map
    SetOnline(true);
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return FacebookHelper::PreviousFBId() == "1005"; }) && Settle());
    for (int node = 0; node < 9; ++node) Win(node, 1000 + node);
    ASSERT_TRUE(Settle());
    session->LogOut();
    LogInAs("1004");
    ASSERT_TRUE(FramesUntil([&] { return !screen.shown.empty(); }));
    // Cancel answers with false: the nine nodes won as 1005 stay on the device and go to the
    // player of 1004.
    screen.shown.back().onCancel();
    ASSERT_TRUE(FramesUntil([&] { return FacebookHelper::PreviousFBId() == "1004"; }) && Settle());
    EXPECT_EQ(NodesHere(), 9);
    const auto player = world->FindPlayer(SocialManager::ServerUserId());
    EXPECT_EQ(player->facebookId, "1004");
    EXPECT_EQ(player->scores.size(), 9u) << "the account has come as far now";
}

TEST_F(OnlinePlayerTest, FindsTheAccountsJourneyAlsoWhenTheServerWasSilentAtFirst) {
    SetOnline(true);
    ASSERT_TRUE(Settle());
    // Ordered only after the guest has settled, so that the fault meets the question asked for the
    // login and not the guest's own.
    server.Order("/SocialPlatform/DbScripts_2_15/LoadMapStatus.php", DevFault::Broken);
    LogInAs("1003");
    ASSERT_TRUE(FramesUntil([&] { return sync->HasSyncFailed(); }));
    EXPECT_TRUE(FramesUntil([&] { return NodesHere() == 26; })) << "without leaving the map";
}

TEST_F(OnlinePlayerTest, GetsTheCoinsForALoginAlsoWhenItsAnswerWasLost) {
    SetOnline(true);
    ASSERT_TRUE(Settle());
    server.Order("/SocialPlatform/DbScripts_2_15/RegisterUser_Mod.php", DevFault::Broken);
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return !screen.shown.empty(); }));
    EXPECT_EQ(inventory->GetItemCount(Item::coins), 0);
    // The first start brings the coins that were missing after the lost answer. The second shows
    // that they are kept and not paid again, which would make 20.
    for (int start = 0; start < 2; ++start) {
        Start();
        ASSERT_TRUE(Settle());
        EXPECT_EQ(inventory->GetItemCount(Item::coins), 10);
    }
}

TEST_F(OnlinePlayerTest, GetsGiftsOnceAndAnswersOnlyWhereTheyAreGood) {
    server.Order("/SocialPlatform/DbScripts_2_15/RegisterUser_Mod.php", DevFault::Nonsense);
    SetOnline(true);
    ASSERT_TRUE(FramesUntil([&] { return !screen.shown.empty(); }));
    EXPECT_EQ(screen.shown.back().titleKey, "serverError.title");
    EXPECT_EQ(SocialManager::ServerUserId(), "");
    SetOnline(false);
    SetOnline(true);
    ASSERT_TRUE(Settle());

    // A reply comes even when there is nothing in it: hasCome ends the waiting, and the optional
    // answer tells whether it was any good.
    const auto ask = [this](auto question) {
        const auto reply = Ask(*session, question);
        EXPECT_TRUE(FramesUntil([&] { return reply->hasCome; }));
        return reply->answer;
    };
    const std::string self = SocialManager::ServerUserId();
    EXPECT_FALSE(ask(CreateGift(self, 50))) << "switched off";
    world->allowsDeveloperScripts = true;
    EXPECT_TRUE(ask(CreateGift(self, 50)));
    server.Order("/SocialPlatform/DbScripts_2_15/RegisterUser_Mod.php", DevFault::Broken);
    for (int start = 0; start < 2; ++start) {
        Start();
        ASSERT_TRUE(Settle());
        EXPECT_EQ(inventory->GetItemCount(Item::coins), 50);
    }
    // Start() doesn't clear the screen's list, so this counts over both starts.
    EXPECT_EQ(std::ranges::count(screen.shown, "virtualCurrencyGift.title", &ModalDialogInfo::titleKey), 1);

    constexpr int most = DeskWorld::mostLoadTestUsers;
    // The numbers 0 to 999 and 500 to 1499 share 500, so the calls add 1000 and 500 in whichever
    // order they run.
    EXPECT_EQ(world->AddLoadTestUsers(0, 1000) + world->AddLoadTestUsers(500, 1000), 1500) << "each once";
    EXPECT_EQ(world->AddLoadTestUsers(most - 10, 1000), 10) << "never more than the desk can bear";
    // Counting 1000 on from the highest int would overflow; the expected answer is a plain 0.
    EXPECT_EQ(world->AddLoadTestUsers(std::numeric_limits<int>::max(), 1000), 0);

    EXPECT_TRUE(ask(InstallDate(self)));
    server.Order("/SocialPlatform/DbScripts_2_15/InstallDate.php", DevFault::Nonsense);
    EXPECT_FALSE(ask(InstallDate(self))) << "a page about something else is no date";
    const auto scores = ask(LoadScores("1001", "1002,1003,1004", 2));
    ASSERT_EQ(scores->size(), 4u);
    EXPECT_GE(scores->front().score, scores->back().score);
    EXPECT_EQ(scores->front().rank, 1);
    world->key = "another key";
    EXPECT_FALSE(ask(SetName(self, "ليلى")));
}

TEST_F(OnlinePlayerTest, IsToldWhyALoginFailed) {
    session->LogIn();
    // No frame has run: offline, LogIn() posts its message before it returns.
    EXPECT_EQ(screen.shown.back().titleKey, "facebookLogin.noInternet.title");
    SetOnline(true);
    for (const auto end : {Card::End::Refused, Card::End::Failed}) {
        screen.shown.clear();
        answer = end;
        LogInAs("1005");
        ASSERT_TRUE(FramesUntil([&] { return !screen.shown.empty(); }));
        EXPECT_EQ(screen.shown.back().titleKey, "facebook.login.failed.title");
        ASSERT_TRUE(Settle()) << "and plays on as a guest";
    }
    EXPECT_FALSE(session->IsLoggedIn());
}

TEST_F(OnlinePlayerTest, PlaysOnWhileALoginIsLeftOpenAndMayAnswerItLate) {
    std::optional<Card> open;
    // The card is kept and not answered, which leaves the login open until the test calls then()
    // itself.
    Quorvane::LocalSocialNetwork::showCard = [&open](const Card& card) { open = card; };
    SetOnline(true);
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return open.has_value(); }));
    Win(0, 500);
    LeaveForAMoment();
    ASSERT_TRUE(Settle());
    EXPECT_EQ(world->FindPlayer(SocialManager::ServerUserId())->scores, (std::map<int, int>{{0, 500}}));

    // No frame runs between this answer and the loss of the connection, so the login has to be
    // finished in two parts: the session now, the servers later.
    open->then(Card::End::Agreed, {"1005"});
    SetOnline(false);
    ASSERT_TRUE(FramesUntil([&] { return !session->UserId().empty(); }));
    EXPECT_TRUE(screen.shown.empty()) << "whoever is logged in didn't fail";
    SetOnline(true);
    ASSERT_TRUE(FramesUntil([&] { return FacebookHelper::PreviousFBId() == "1005"; }));
    EXPECT_TRUE(session->WasLoggedInLastRun());
}

TEST_F(OnlinePlayerTest, IsAskedToLogInAgainOnTheMapOnly) {
    ScreenFlow flow(MenuState::Playing);
    SetOnline(true);
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return FacebookHelper::PreviousFBId() == "1005"; }) && Settle());
    // With this file the network's own memory of the login goes, while the game's preferences
    // stay. That gives the next start a reason to ask again.
    std::filesystem::remove(folder / "phone" / "socialnetwork.json");
    int cards = 0;
    Quorvane::LocalSocialNetwork::showCard = [&cards](const Card&) { ++cards; };
    // Start() ends with the connection state it found. Staying offline through it leaves room to
    // add the chests and windows before the game goes online.
    SetOnline(false);
    Start();
    Object::Create("chests").Add<RewardChestManager>();
    WindowsManager& windows = Object::Create("windows").Add<WindowsManager>();
    SetOnline(true);
    ASSERT_TRUE(Settle());
    EXPECT_EQ(cards, 0);
    EXPECT_FALSE(session->IsLoggingIn());
    flow.state = MenuState::ViewingMap;
    windows.CheckProcessQueuedRewards();
    ASSERT_TRUE(FramesUntil([&] { return cards == 1; }));
}

TEST_F(OnlinePlayerTest, MeetsFriendsLaterWhereTheyDontComeAtOnce) {
    server.Order("/socialnetwork/v3.0/me/friends", DevFault::Broken);
    SetOnline(true);
    LogInAs("1005");
    // A failed step doesn't hold up the rest: Settle() succeeds although no friends have come yet.
    ASSERT_TRUE(FramesUntil([&] { return steps->Facts().failed.contains(OnlineStep::MeetFriends); }) && Settle());
    EXPECT_EQ(maps->Friends().size(), 0u);
    LeaveForAMoment();
    ASSERT_TRUE(FramesUntil([&] { return maps->Friends().size() == 4; }));
}

}  // namespace
