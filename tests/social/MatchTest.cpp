#include <gmock/gmock.h>

#include "social/match/MultiplayerManager.h"
#include "social/questions/GetRandomOnlinePlayer.h"
#include "tests/social/OnlineTest.h"

namespace {

TEST_F(OnlineTest, AMatchIsForWhoKnowsTheGameAndHasARoomOfItsOwn) {
    QXPrefs::DeleteAll();
    for (const auto& [levels, isOpen] : {std::pair{29, false}, {30, true}}) {
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, levels);
        EXPECT_EQ(MultiplayerManager::IsMultiplayerEnabled(), isOpen) << levels;
    }
    const std::string room = MultiplayerManager::NewRoomName({.opponent = "7", .self = "12", .levelIndex = 4});
    EXPECT_THAT(room, testing::MatchesRegex("7_12_4_0_False_[0-9]+"));
    MultiplayerManager::RememberRoom(room);
    EXPECT_TRUE(MultiplayerManager::HasAlreadyJoinedRoom(room));
    EXPECT_FALSE(MultiplayerManager::HasAlreadyJoinedRoom(room.substr(1)));
    MultiplayerManager::Tell(MatchTrouble::ConnectionError, "3");
    EXPECT_NE(screen.shown.back().textKey.find('3'), std::string::npos);
}

TEST_F(OnlineTest, AnOpponentIsWhoPlaysRightNow) {
    SetOnline(true);
    ASSERT_TRUE(Settle());
    const auto ask = [this] {
        const auto reply = Ask(*session, GetRandomOnlinePlayer(session->ServerUserId(), 3));
        EXPECT_TRUE(FramesUntil([&] { return reply->hasCome; }));
        return reply->answer;
    };
    EXPECT_FALSE(ask());
    const std::string id = world->Register("tablet", world->LogIn("1006")).id;
    world->ChangePlayer(id, [](Player& one) { one.seen = std::chrono::steady_clock::now(); });
    const auto opponent = ask();
    ASSERT_TRUE(opponent);
    EXPECT_EQ(opponent->id, id);
    EXPECT_EQ(opponent->facebookId, "1006");
}

}  // namespace
