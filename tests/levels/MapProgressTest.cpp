/*
 * Checks how far a player has come on the map, and how the device and the server agree on it.
 * MapProgress keeps the unlocked node, the next node to play and the cached scores in the
 * preferences; CompareWithServer weighs a server state against the cached one and says what to
 * submit, recount and join. Best stands for the scores on the device. MapStatusData::Read decides
 * which texts count as a state at all.
 */
#include "levels/MapProgress.h"

#include <gtest/gtest.h>

#include "core/prefs/QXPrefs.h"

class MapProgressTest : public testing::Test {
  protected:
    // Preferences outlive a test, so they are emptied before and after it.
    MapProgressTest() { QXPrefs::DeleteAll(); }
    ~MapProgressTest() override { QXPrefs::DeleteAll(); }

    // Gives every node a score of its own, 100 for node 0 and 400 for node 3, so a mixed-up node
    // shows.
    static int Best(int node) { return 100 * (node + 1); }
    MapProgress progress;
};

TEST_F(MapProgressTest, AWinFillsTheGapBeforeIt) {
    progress.CacheStatus({{50, 900}, {{"7", "", 3}}});
    // The cache knows nodes 0 and 1 only. A win at 3 adds Best for the missing node 2, 300, and
    // for node 3, 400, but leaves the 50 of node 0 although Best would be 100.
    progress.RecordWin(3, Best);
    EXPECT_EQ(progress.CachedStatus(), (MapStatusData{{50, 900, 300, 400}, {{"7", "", 3}}}));
    progress.RecordWin(1, Best);
    EXPECT_EQ(progress.CachedStatus().myScores[1], 900) << "a better score stays";
}

TEST_F(MapProgressTest, TheGateIsPassedOnceAndNeverThrowsBack) {
    progress.ForceGateUnlock(Best);
    EXPECT_EQ(progress.LastUnlockedNodeIndex(), 40);
    EXPECT_EQ(progress.NextLevelNodeIndexToPlay(), 40);
    // The gate is a node without a level, hence no level number.
    EXPECT_EQ(progress.LastUnlockedLevelNumber(), -1);

    progress.UnlockUpTo(200);
    // Too high a node is cut to 510, as seen below.
    progress.SetNextLevelNodeIndexToPlay(9999);
    progress.ForceGateUnlock(Best);
    progress.UnlockUpTo(3);
    // A new object reads what was saved. Neither opening the gate again nor unlocking node 3 may
    // lower the 200.
    EXPECT_EQ(MapProgress().LastUnlockedNodeIndex(), 200);
    EXPECT_EQ(MapProgress().NextLevelNodeIndexToPlay(), 510);

    progress.ResetForNewPlayer();
    EXPECT_EQ(progress.LastUnlockedNodeIndex(), 0);
    EXPECT_EQ(progress.CachedStatus(), MapStatusData());
}

TEST_F(MapProgressTest, AServerThatKnowsLessIsTold) {
    const MapStatusData cached = {std::vector<int>(3), {}};
    const ServerAnswer answer = CompareWithServer({{100, 200}, {}}, cached, Best);
    EXPECT_TRUE(answer.isStale);
    // The server lacks node 2. Nodes 0 and 1 are sent as well, although its scores for them
    // already equal Best.
    EXPECT_EQ(answer.nodesToSubmit, (std::vector{0, 1, 2}));
}

TEST_F(MapProgressTest, ScoresOfServerAndDeviceMeet) {
    MapStatusData server = {std::vector<int>(42), {}};
    for (int node = 0; node < 42; ++node) server.myScores[node] = Best(node);
    const MapStatusData cached = server;
    EXPECT_EQ(CompareWithServer(server, cached, Best).joined, server);

    server.myScores[5] += 1;
    server.myScores[40] += 1;
    // The server is ahead at nodes 5 and 40, but only 5 is counted again.
    EXPECT_EQ(CompareWithServer(server, cached, Best).nodesToRecount, std::vector{5}) << "the gate has no stars";
    EXPECT_EQ(CompareWithServer(server, cached, Best).joined, server);

    server.myScores[7] -= 1;
    EXPECT_EQ(CompareWithServer(server, cached, Best).nodesToSubmit, std::vector{7});
    // The server has 799 at node 7 and the device 800; the joined state takes the higher.
    EXPECT_EQ(CompareWithServer(server, cached, Best).joined.myScores[7], Best(7));
}

TEST_F(MapProgressTest, WhatIsNoMapStateIsRefused) {
    for (const char* text : {"", "null", "[]", "{}", R"({"myScores":3})", R"({"myScores":[1)"}) {
        EXPECT_FALSE(MapStatusData::Read(text)) << text;
    }
    EXPECT_EQ(MapStatusData::Read(R"({ "myScores":[ ], "friends":[ ] })"), MapStatusData());
    // A bad entry does not spoil the rest: scores that are no usable number become 0 and keep
    // their place, a friend that is no object is dropped, and one with only a level gets empty
    // texts.
    EXPECT_EQ(MapStatusData::Read(R"({"myScores":["x",-3,1e99,4],"friends":[5,{"level":2}]})"),
              (MapStatusData{{0, 0, 0, 4}, {{"", "", 2}}}));
}
