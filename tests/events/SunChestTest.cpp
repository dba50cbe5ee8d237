// Stars bring suns, suns a chest. Plays through some weeks of them.
#include "events/sunchest/SunChestManager.h"
#include "play/chests/RewardChestManager.h"
#include "play/chests/UIChestRewardDialog.h"
#include "player/stats/StatsManager.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"

using namespace SRResources::CanvasScreens;

namespace {

// Drives the chest through its feature callbacks and the reward queue, on top of the player that
// PlayerTest keeps. Begin builds the managers and stores the new reward manager in chests, so the
// pointer must be read again after each Restart.
class SunChest : public PlayerTest {
  protected:
    SunChest() { Begin(); }
    void Begin() {
        Object& managers = Object::Create("chests");
        managers.Add<StatsManager>();
        chests = &managers.Add<RewardChestManager>();
        Frames(1);
    }
    void Restart() {
        StartGame();
        Begin();
    }
    // Takes a win through gain and then earn, as one step. Only stars beyond starsBefore count:
    // gold after 2 stars brings 1 sun, gold after 3 brings none.
    static void WinLevel(int starsBefore, StarType stars) {
        PlayedLevel play;
        play.starsBefore = starsBefore;
        play.result.won = stars != StarType::None;
        play.result.stars = stars;
        const Feature chest = SunChestManager::AsFeature();
        chest.earn(chest.gain(play));
    }
    static std::string Shown() { return SunChestManager::AsFeature().sign()->text; }

    RewardChestManager* chests = nullptr;
};

}  // namespace

TEST_F(SunChest, OnlyNewStarsBringSunsAndNoneBeyondTheRim) {
    EXPECT_EQ(Shown(), "0/20");
    WinLevel(0, StarType::Gold);
    WinLevel(2, StarType::Gold);
    WinLevel(3, StarType::Gold);
    WinLevel(0, StarType::None);
    EXPECT_EQ(Shown(), "4/20");
    // Five fresh golds add 15 to the 4 suns, which stops one short of the rim.
    for (int level = 0; level < 5; ++level) WinLevel(0, StarType::Gold);
    EXPECT_EQ(Shown(), "19/20");
    EXPECT_FALSE(SunChestManager::AsFeature().sign()->isToCollect);
    // A chest that isn't full opens the popup that explains it, not the reward dialog.
    SunChestManager::Open();
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_SunChestPopup));
    GUIManager::DisableGUI(GUI_SunChestPopup);
    // Three more suns would make 22, but the count stops at 20.
    WinLevel(0, StarType::Gold);
    EXPECT_EQ(Shown(), "20/20");
    EXPECT_TRUE(SunChestManager::AsFeature().sign()->isToCollect);
}

TEST_F(SunChest, EachFullOneIsOwedOnceThroughWeeksOfPlay) {
    for (int week = 1; week <= 4; ++week) {
        // Seven golds are worth 21 suns. The one above the rim isn't carried over, as the count is
        // 0 after opening.
        for (int level = 0; level < 7; ++level) WinLevel(0, StarType::Gold);
        SunChestManager::Open();
        EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_ChestRewardDialog));
        EXPECT_EQ(Shown(), "0/20");
        Restart();  // killed before it is opened
        EXPECT_EQ(Shown(), "0/20");
        ASSERT_EQ(Owed::Open().size(), 1u);
        // Copied before the queue is processed, so that the prize can still be compared once it
        // has been paid.
        const ChestPrizeData prize = Owed::Open()[0].reward.chest.prizes[0];
        const int before = inventory->GetItemCount(prize.item);
        ASSERT_TRUE(chests->ProcessQueuedRewards());
        GUIManager::ShowGUI(GUI_ChestRewardDialog)->CloseScreen();
        EXPECT_EQ(inventory->GetItemCount(prize.item), before + prize.count);
        EXPECT_EQ(SunChestManager::getClaims(), week);
        // A second call finds nothing left to pay, so the same chest can't be given twice.
        EXPECT_FALSE(chests->ProcessQueuedRewards());
        ComeBackAfter(std::chrono::days(7));
        Begin();
    }
}
