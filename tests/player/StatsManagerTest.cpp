/*
 * Checks what StatsManager counts and keeps of stars, scores, won levels, creatures and spending.
 * The tests drive it by direct calls and by notifications, and read the results through its
 * getters or from what a listener heard. Some calls number levels from 0 and others from 1, so 40
 * and 41 can mean the same level.
 */
#include "player/stats/StatsManager.h"

#include "core/messages/NotificationCenter.h"
#include "player/levels/LevelsManager.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

namespace {

// Collects the values of one type of notification. It registers its own address, so it has to
// leave the NotificationCenter before it goes and must not be moved.
struct Numbers {
    explicit Numbers(NotificationType type) { NotificationCenter::AddListener({this, &Numbers::Hear}, type); }
    ~Numbers() { NotificationCenter::RemoveReceiver(this); }
    void Hear(const Notification& note) { values.push_back(note.Get<int>()); }
    std::vector<int> values;
};

}  // namespace

class StatsManagerTest : public PlayerTest {
  protected:
    StatsManagerTest() { Localization::SetLanguage("English"); }
    // Built after PlayerTest's constructor, whose StartGame clears the World.
    StatsManager& stats = Object::Create("stats").Add<StatsManager>();
};

TEST_F(StatsManagerTest, ALevelStartsWithTheStarsItHad) {
    stats.CalculateCachedStarsForLevelWithScore(40, 1'000'000);
    // Node 41 on the map is level 40 of the line before.
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, 41);
    NotificationCenter::Post(NotificationType::GameStart);
    Frames(1, 12);
    EXPECT_EQ(stats.GetLastGameStars(), 3);
    EXPECT_DOUBLE_EQ(stats.GetLevelDuration(), 12);
}

TEST_F(StatsManagerTest, StarsAndBestScoresOnlyRise) {
    const LevelTemplate level = LevelsManager::Instance().GetLevel(7);
    EXPECT_EQ(stats.CalculateCachedStarsForLevelWithScore(7, level.silverThreshold), 2);
    // The result is what this score earns; the 2 stars already stored stay.
    EXPECT_EQ(stats.CalculateCachedStarsForLevelWithScore(7, level.bronzeThreshold), 1);
    EXPECT_EQ(stats.GetCachedStarsForLevel(7), 2);
    EXPECT_EQ(stats.CalculateCachedStarsForLevelWithScore(5, level.goldThreshold * 9), 3);
    EXPECT_EQ(stats.NumOfStarsForIsland(1), 5);
    EXPECT_EQ(stats.NumOfStarsInAllIslands(), 5);
    EXPECT_EQ(stats.CalculateCachedStarsForLevelWithScore(510, 1'000'000), 0);

    EXPECT_TRUE(stats.SetBestScoreForLeaderBoard(41, 700));
    EXPECT_FALSE(stats.SetBestScoreForLeaderBoard(41, 700));
    EXPECT_EQ(stats.GetBestScoreForLevel(40), 700);

    stats.ResetForNewPlayer();
    EXPECT_EQ(stats.GetBestScoreForLevel(40), 0);
    EXPECT_EQ(stats.NumOfStarsInAllIslands(), 0);
}

TEST_F(StatsManagerTest, TheEndOfAnIslandFreesItsCreatureOnce) {
    const Numbers unlocked(NotificationType::UnlockedCharacter);
    EXPECT_FALSE(stats.HasAlreadyWonLevel(0));
    // Level 4 is the last of the first island, as islands have five levels. Winning it twice still
    // frees one creature.
    stats.JustWonLevel(4);
    stats.JustWonLevel(4);
    EXPECT_TRUE(unlocked.values.empty()) << "stored before it is shown";
    for (int i = 0; i < 2; ++i) stats.ShowUnlockedCharacter();
    EXPECT_EQ(unlocked.values, std::vector{0});
    EXPECT_TRUE(stats.HasAlreadyWonLevel(4));
    EXPECT_FALSE(stats.HasAlreadyWonLevel(5));

    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 10);
    EXPECT_EQ(stats.NumOfUnlockedCharacters(), 2);
    EXPECT_EQ(stats.NumOfLevelsCompleted(), 10);
    stats.ShowUnlockedCharacter();
    EXPECT_EQ(unlocked.values.size(), 1u) << "only the end of an island shows it";

    stats.ResetForNewPlayer();
    EXPECT_FALSE(stats.HasAlreadyWonLevel(4));
}

TEST_F(StatsManagerTest, ASaveThatCountedEndlessGamesAsLevelsIsMended) {
    struct Save {
        int furthest, won, mended;
    };
    // The furthest level can be at most one past the won ones: with 8 won, 452 becomes 9, while 8
    // stays 8.
    for (const auto& [furthest, won, mended] : {Save{452, 8, 9}, {12, 5, 6}, {9, 8, 9}, {8, 8, 8}, {0, 0, 0}}) {
        QXPrefs::SetInt("total_unique_levels_played", furthest);
        QXPrefs::SetInt("numOfLevelsCompleted", won);
        // StartGame clears the World that held the object behind stats, so the loop uses static
        // calls only.
        StartGame();
        Object::Create("stats").Add<StatsManager>();
        EXPECT_EQ(StatsManager::FurthestLevel(), mended) << furthest << " after " << won;
    }
}

TEST_F(StatsManagerTest, WhatEarlierRunsStoredOfMoneyAndCoinsGoesOn) {
    EXPECT_FALSE(StatsManager::HasPaid());
    QXPrefs::SetInt("SpendCount", 2);
    QXPrefs::SetInt("total_coin_spend", 40);
    EXPECT_TRUE(StatsManager::HasPaid());
    // Both keys were written after the manager was made, and it still counts on from them: 2 + 1
    // and 40 + 5.
    NotificationCenter::Post(NotificationType::PurchaseSuccessful, std::string_view("coins_1"));
    NotificationCenter::Post(NotificationType::VirtualCurrencySpend, 5);
    EXPECT_EQ(StatsManager::SpendCount(), 3);
    EXPECT_EQ(StatsManager::CoinsSpent(), 45);
}
