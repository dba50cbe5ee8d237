// What friends see of each other, and what they send.
#include "core/prefs/PlayerPrefsUtils.h"
#include "social/friends/AppRequests.h"
#include "social/friends/SocialStatusManager.h"
#include "tests/social/OnlineTest.h"

namespace {

struct Ear {
    int refreshed = 0;
    std::vector<std::string> came;
    void OnRefresh() { ++refreshed; }
    void OnNew(const Notification& note) {
        for (const auto& one : note.Get<std::vector<FriendOnlineStatus>>()) came.push_back(one.facebookId);
    }
};

TEST_F(OnlineTest, FriendsAreAnnouncedAsTheyComeOnline) {
    Ear ear;
    NotificationCenter::AddListener({&ear, &Ear::OnRefresh}, NotificationType::RefreshFriendsListForMultiplayer);
    NotificationCenter::AddListener({&ear, &Ear::OnNew}, NotificationType::NewFriendsOnline);
    auto& status = Object::Create("status").Add<SocialStatusManager>();
    const FriendOnlineStatus a{"1", "A", true, "English"}, b{"2", "B", false, "Arabic"};
    FriendOnlineStatus away = a, inFrench = a;
    away.isOnline = false;
    inFrench.language = "French";
    for (const auto& one : {a, a, away, a, inFrench}) status.Take({b, one});
    EXPECT_EQ(ear.refreshed, 5);
    EXPECT_EQ(ear.came, (std::vector<std::string>{"A", "A", "A"})) << "first, back again, in another language";
    EXPECT_EQ(status.CachedFriendsOnlineStatus()->front().facebookId, "A");
    NotificationCenter::RemoveReceiver(&ear);
}

TEST_F(OnlineTest, HeartsAreAskedForAFewTimesADayAndReachTheFriend) {
    QXPrefs::DeleteAll();
    SetOnline(true);
    AppRequests::RequestLives({"1006"});
    EXPECT_EQ(screen.shown.back().titleKey, "facebook.loginRequired.title");
    LogInAs("1005");
    ASSERT_TRUE(FramesUntil([&] { return identity->FriendIds().size() > 0; }) && Settle());

    const auto ask = [&](const std::vector<std::string>& ids) {
        screen.shown.clear();
        AppRequests::RequestLives(ids);
        EXPECT_TRUE(FramesUntil([&] { return !screen.shown.empty(); }));
        return screen.shown.back().titleKey;
    };
    answer = Card::End::Refused;
    EXPECT_EQ(ask({}), "facebook.lifeRequest.failed.title");
    answer = Card::End::Agreed;
    for (int i = 0; i < 3; ++i) EXPECT_EQ(ask({"1006"}), "facebook.lifeRequest.success.title");
    EXPECT_EQ(ask({"1006"}), "requestsLimitReached.title");
    ASSERT_EQ(world->RequestsTo("1006").size(), 3u);
    EXPECT_EQ(world->RequestsTo("1006").front().data, "type=lifedemand");

    // The friend answers one of them.
    session->LogOut();
    LogInAs("1006");
    std::vector<RequestInfo> received;
    identity->OnReceivedRequests.push_back([&](const auto& requests) {
        if (requests) received = *requests;
    });
    ASSERT_TRUE(FramesUntil([&] { return received.size() == 3; }));
    EXPECT_EQ(received.front().senderName, "Hana Tide");
    bool isDone = false;
    AppRequests::ReplyToRequestAndDelete(received.front(), "facebook.lifeGiftRequest", "lifegift",
                                         [&](bool hasWorked) { isDone = hasWorked; });
    ASSERT_TRUE(FramesUntil([&] { return isDone; }));
    EXPECT_EQ(world->RequestsTo("1006").size(), 2u);
    EXPECT_EQ(world->RequestsTo("1005").front().data, "type=lifegift");
}

}  // namespace
