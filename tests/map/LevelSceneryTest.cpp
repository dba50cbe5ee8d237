/*
 * Checks the scenery behind a level against the island plans of the layout and the levels of the
 * game. The fixture makes a LevelScenery from its template for each test, and the tests that call
 * Show or Settle activate its host first. They go from the table of colors through Show, which
 * dresses the scenery for a level's island, to Settle, which is tried on the grid of every level.
 */
#include "map/LevelScenery.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/board/BoardLayout.h"
#include "play/board/LevelView.h"
#include "player/levels/LevelsManager.h"
#include "tests/core/DrivenWorld.h"

namespace {

class LevelSceneryTest : public DrivenWorld {
  protected:
    LevelScenery& scenery = *Template::Make("map/LevelScenery")->Get<LevelScenery>();
};

TEST_F(LevelSceneryTest, KnowsTheColorsOfEveryIsland) {
    for (const IslandPlan& island : scenery.layout->islands) {
        const auto found = std::ranges::find(scenery.looks, island.look, &SceneryColors::look);
        // Ends the test on a missing look, since the lines below read through the iterator.
        ASSERT_NE(found, scenery.looks.end()) << static_cast<int>(island.look);
        for (const auto* shades : {&found->sky, &found->sea}) EXPECT_EQ(shades->size(), 3u);
        for (const auto* shades : {&found->sand, &found->turf}) EXPECT_EQ(shades->size(), 2u);
    }
}

TEST_F(LevelSceneryTest, ChangesWithTheIslandOfTheLevel) {
    scenery.Host().SetActive(true);
    for (const int island : {0, 3, 17, 40}) {
        scenery.Show(MapArithmetic::GetStartLevelIndexOfIsland(island));
        const IslandPlan& plan = scenery.layout->islands[static_cast<std::size_t>(island)];
        EXPECT_EQ(scenery.landmark->image, plan.landmark);
        EXPECT_EQ(scenery.highSky->color, std::ranges::find(scenery.looks, plan.look, &SceneryColors::look)->sky[0]);
    }
}

TEST_F(LevelSceneryTest, EveryLandmarkAnswersReachedGoals) {
    scenery.Host().SetActive(true);
    for (int island = 0; island < MapArithmetic::GetIslandIndexForLevel(GameConstants::NUM_OF_LEVELS); ++island) {
        scenery.Show(MapArithmetic::GetStartLevelIndexOfIsland(island));
        // Drops what may still live from the island before, so that anything found after the
        // message was set off by it.
        scenery.deed->Clear();
        NotificationCenter::Post(NotificationType::ObjectivesMet);
        EXPECT_FALSE(scenery.deed->Live().empty()) << "island " << island;
    }
}

TEST_F(LevelSceneryTest, TheIslandLiesOnTheWaterWhereTheBoardLeavesRoom) {
    scenery.Host().SetActive(true);
    LevelView& view = *Template::Make("play/Level")->Get<LevelView>();
    view.Host().SetActive(true);
    int afloat = 0;
    for (int index = 0; index < GameConstants::NUM_OF_LEVELS; ++index) {
        const LevelTemplate level = LevelsManager::Instance().GetLevel(index);
        const PuzzleGrid grid(level, "English");
        // Settle refuses a grid that leaves no room; such a level is skipped and not counted.
        if (!scenery.islet->Settle(grid)) continue;
        ++afloat;
        const Rect seen = scenery.islet->Outline();
        EXPECT_GE(seen.Size().x, 300);
        for (const PlaceHolder& cell : grid.Board()) {
            // Places on the board belong to the level view, so they go through world space into
            // that of the view's parent before they are held against the outline.
            const Vec2 middle = view.Host().Parent()->ToLocal(
                view.Host().ToWorld(view.PlaceOfBoard(grid) + BoardLayout::PlaceOf(cell.gridCoord)));
            EXPECT_FALSE(cell.HoldsTiles() && seen.Contains(middle)) << "level " << index + 1;
        }
    }
    // Keeps the test from passing when Settle refuses everything: with 510 levels the division
    // gives 63, so at least 64 must have an island.
    EXPECT_GT(afloat, GameConstants::NUM_OF_LEVELS / 8);
}

}  // namespace
