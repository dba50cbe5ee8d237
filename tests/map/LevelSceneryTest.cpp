#include "map/LevelScenery.h"

#include <algorithm>

#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "tests/core/DrivenWorld.h"

namespace {

class LevelSceneryTest : public DrivenWorld {
  protected:
    LevelScenery& scenery = *Template::Make("map/LevelScenery")->Get<LevelScenery>();
};

TEST_F(LevelSceneryTest, KnowsTheColorsOfEveryIsland) {
    for (const IslandPlan& island : scenery.layout->islands) {
        const auto found = std::ranges::find(scenery.looks, island.look, &SceneryColors::look);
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

}  // namespace
