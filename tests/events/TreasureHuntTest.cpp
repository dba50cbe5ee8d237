// The way to three chests, from joining to the gold one.
#include "events/treasurehunt/TreasureHuntData.h"

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "tests/player/PlayerTest.h"

namespace {

// Plays the hunt through notifications and its feature callbacks. Begin starts the game again and
// replaces all three pointers, while progress and owed chests have to survive from one Begin to
// the next.
class TreasureHunt : public PlayerTest {
  protected:
    TreasureHunt() {
        Configure("2023-11-18T00:00:00");
        Begin();
    }
    ~TreasureHunt() override { RemoteValues::ReturnToBuiltIn(); }

    // Only the end date varies between calls. The bronze chest holds a prize with an unknown name
    // on purpose: it has to be dropped while the joker and the coins around it stay.
    static void Configure(const char* end) {
        RemoteValues::ReturnToBuiltIn();
        RemoteValues::Replace("Treasure Hunt", Json{{"dateStart", "2023-11-10T00:00:00"},
                                                    {"dateEnd", end},
                                                    {"bronzeChest", "joker,2,nonsense,1,coins,5"},
                                                    {"silverChest", "coins,7"},
                                                    {"goldChest", "coins,9"},
                                                    {"bronzeLevels", 3},
                                                    {"silverLevels", 7},
                                                    {"goldLevels", 12},
                                                    {"minLevel", 10}});
    }
    void Begin() {
        StartGame();
        Object& managers = Object::Create("map");
        managers.Add<StatsManager>();
        managers.Add<RewardChestManager>();
        launcher = &managers.Add<LevelLauncher>();
        map = &managers.Add<MapViewManager>();
        hunt = &managers.Add<TreasureHuntData>();
        RemoteValues::LetAllRead();
        Frames(1);
    }
    // The count goes out before the map is refreshed, so whoever reacts to the refresh already
    // finds the new number of levels.
    void ComeTo(int completedLevels) {
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, completedLevels);
        NotificationCenter::Post(NotificationType::RefreshMapNodes);
    }
    // The selected level decides whether the win counts: the newest one does, while level 1 stands
    // for an old level played again.
    void Win(bool isNewest = true) {
        launcher->SelectLevel(isNewest ? StatsManager::NumOfLevelsCompleted() : 1);
        const Feature feature = TreasureHuntData::AsFeature();
        feature.earn(feature.gain({}));
    }

    LevelLauncher* launcher = nullptr;
    MapViewManager* map = nullptr;
    TreasureHuntData* hunt = nullptr;
};

}  // namespace

TEST_F(TreasureHunt, WhoHasComeFarEnoughJoinsOnce) {
    ComeTo(5);
    EXPECT_FALSE(hunt->IsRunning());
    // Five levels are fewer than the ten of minLevel, so the player hasn't joined and this win
    // leaves no progress behind.
    Win();
    EXPECT_EQ(hunt->Progress(), 0);
    ComeTo(12);
    EXPECT_TRUE(hunt->IsRunning());
    Win();
    // A win on an old level adds nothing, so the two wins after joining make a progress of 1.
    // Coming to level 13 doesn't join again and set it back.
    Win(false);
    ComeTo(13);
    EXPECT_EQ(hunt->Progress(), 1);
}

TEST_F(TreasureHunt, ThreeChestsAreOwedOnceAndGoldEndsIt) {
    ComeTo(12);
    for (int level = 1; level <= 15; ++level) {
        Win();
        // Restarts after wins 4, 8 and 12, the last one right after gold is won. A chest that was
        // kept only in memory would be missing from the count below.
        if (level % 4 == 0) Begin();  // killed now and then
        // These are the configured steps of 3, 7 and 12 wins. Wins 13 to 15 must leave the number
        // at three.
        const std::size_t won = level >= 12 ? 3 : level >= 7 ? 2 : level >= 3 ? 1 : 0;
        EXPECT_EQ(Owed::Open().size(), won) << level;
        EXPECT_EQ(hunt->IsRunning(), level < 12) << level;
    }
    const std::vector<ChestPrizeData> bronze = {{VorlandexInventoryItem::joker, 2}, {VorlandexInventoryItem::coins, 5}};
    EXPECT_EQ(Owed::Open()[0].reward.chest.prizes, bronze);
    EXPECT_FALSE(TreasureHuntData::AsFeature().sign());
}

TEST_F(TreasureHunt, DiceThrownBeforeItBeginsTakeNoChestFromIt) {
    const auto today = Clock::Utc();
    // Thirty days back lies before dateStart, so the twelve wins that follow, enough for gold,
    // come too early to count.
    Clock::SetUtc(today - std::chrono::days(30));
    map->isPlayingRandomLevel = true;
    const auto winAll = [this] {
        for (int level = 0; level < 12; ++level) Win();
    };
    winAll();
    Clock::SetUtc(today);
    ComeTo(12);
    EXPECT_TRUE(hunt->IsRunning());
    winAll();
    EXPECT_EQ(Owed::Open().size(), 3);
}

TEST_F(TreasureHunt, EndsWithTimeAndAnotherOneBeginsAnew) {
    ComeTo(12);
    Win();
    Clock::SetUtc(Clock::Utc() + std::chrono::days(7));
    EXPECT_FALSE(hunt->IsRunning());
    // After the end a win on the newest level no longer counts, so progress stays at 1, but it
    // isn't erased either. A random level still moves it on to 2.
    Win();
    EXPECT_EQ(hunt->Progress(), 1);
    map->isPlayingRandomLevel = true;
    Win();
    EXPECT_EQ(hunt->Progress(), 2) << "the dice lead on";
    // The start date stays the same. A later end is enough to make this another hunt, which begins
    // at 0 once the player has joined.
    Configure("2023-11-28T00:00:00");
    Begin();
    ComeTo(12);
    EXPECT_TRUE(hunt->IsRunning());
    EXPECT_EQ(hunt->Progress(), 0);
}
