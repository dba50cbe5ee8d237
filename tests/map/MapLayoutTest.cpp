#include "map/MapLayout.h"

#include <gtest/gtest.h>

#include "core/GameConstants.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "levels/MapArithmetic.h"
#include "map/island/IslandGround.h"

namespace {

class MapLayoutTest : public testing::Test {
  protected:
    void SetUp() override {
        Object* made = Template::Make("map/Layout");
        ASSERT_NE(made, nullptr);
        layout = made->Get<MapLayout>();
    }
    void TearDown() override { World::Clear(); }
    MapLayout* layout = nullptr;
};

TEST_F(MapLayoutTest, EveryLevelHasItsPlaceOnItsIsland) {
    ASSERT_GE(std::ssize(layout->islands), GameConstants::NUM_OF_ISLANDS);
    for (int island = 0; island < std::ssize(layout->islands); ++island) {
        const IslandPlan& plan = layout->islands[island];
        EXPECT_EQ(std::ssize(plan.nodes), MapArithmetic::GetNumberOfLevelsOnIsland(island)) << "island " << island + 1;
        const auto coast = MakeCoast(plan.size, plan.coast);
        for (const Vec2 node : plan.nodes) EXPECT_TRUE(IsWithin(coast, node)) << "island " << island + 1;
        EXPECT_TRUE(IsWithin(coast, plan.creature)) << "island " << island + 1;
    }
}

TEST_F(MapLayoutTest, FingersHitOneLevelOnly) {
    constexpr float nodeWidth = 100;
    for (const IslandPlan& plan : layout->islands) {
        for (std::size_t i = 0; i < plan.nodes.size(); ++i) {
            for (std::size_t k = 0; k < i; ++k) {
                EXPECT_GT((plan.nodes[i] - plan.nodes[k]).Length(), nodeWidth + 20)
                    << "coast " << plan.coast << ", levels " << k + 1 << " and " << i + 1;
            }
        }
    }
}

TEST_F(MapLayoutTest, IslandsLieWithinTheirMapFromItsFootUpwards) {
    for (int map = 1; map <= GameConstants::NUMBER_OF_MAPS; ++map) {
        float below = 0;
        for (const IslandPlan& plan : layout->IslandsOf(map)) {
            EXPECT_GT(plan.position.y, below);
            EXPECT_LT(std::abs(plan.position.x) + plan.size.x / 2, MapLayout::MAP_WIDTH / 2);
            below = plan.position.y;
        }
        EXPECT_LT(below, layout->HeightOf(map));
    }
}

}  // namespace
