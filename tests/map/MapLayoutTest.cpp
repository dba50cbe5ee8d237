/*
 * Checks the drawn plans of all islands and the geometry made from them: coasts, their simplified
 * lines and the pieces that fill an area. SetUp makes the layout from its template and gathers the
 * islands of the maps and the long one in one list, which most tests walk through. MakeCoast turns
 * a plan into closed lines of points with outward directions, and the tests measure places, bays
 * and deviations on these lines.
 */
#include "map/MapLayout.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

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
        // A copy, so that adding the long island leaves the layout's own list as it is.
        all = layout->islands;
        all.push_back(layout->longIsland);
    }
    void TearDown() override { World::Clear(); }
    MapLayout* layout = nullptr;
    std::vector<IslandPlan> all;  // the long one last
};

TEST_F(MapLayoutTest, EveryLevelHasItsPlaceOnItsIsland) {
    ASSERT_GE(std::ssize(layout->islands), GameConstants::NUM_OF_ISLANDS);
    for (int i = 0; i < std::ssize(all); ++i) {
        const IslandPlan& plan = all[i];
        // The entry behind the layout's islands is the long one, which the arithmetic knows by an
        // index of its own.
        const int island = i < std::ssize(layout->islands) ? i : MapArithmetic::LONG_ISLAND;
        EXPECT_EQ(std::ssize(plan.nodes), MapArithmetic::GetNumberOfLevelsOnIsland(island)) << "island " << island + 1;
        const Coast coast = MakeCoast(plan);
        for (const Vec2 node : plan.nodes) EXPECT_TRUE(IsWithin(coast, node)) << "island " << island + 1;
        EXPECT_TRUE(IsWithin(coast, plan.creature)) << "island " << island + 1;
    }
}

TEST_F(MapLayoutTest, LargeIslandsAreAsLargeAsTheirLandAndUnlikeTheirNeighbours) {
    const IslandPlan* before = nullptr;
    for (const IslandPlan& plan : all) {
        if (!plan.IsLarge()) continue;
        const Rect land = BoundsOf(MakeCoast(plan));
        EXPECT_NEAR(land.Size().x, plan.size.x, 30) << "coast " << plan.coast;
        EXPECT_NEAR(land.Size().y, plan.size.y, 30) << "coast " << plan.coast;
        // Plans give their places relative to the middle of the island, so the land has to lie
        // around the origin.
        EXPECT_LT(land.Center().Length(), 30) << "coast " << plan.coast;
        // Compares with the large island before as it is and mirrored left to right, so a flipped
        // copy counts as alike too.
        for (const float side : {1.0f, -1.0f}) {
            float apart = 0;
            // The first large island has nothing before it, which gives 0 pairs and lets the check
            // below pass.
            const std::size_t both = before ? std::min(plan.nodes.size(), before->nodes.size()) : 0;
            for (std::size_t i = 0; i < both; ++i) {
                apart += (plan.nodes[i] - before->nodes[i] * Vec2{side, 1}).Length();
            }
            // Asks for a mean distance above 100 between nodes of the same number: with 10 pairs
            // the sum must exceed 1000.
            EXPECT_TRUE(!before || apart > 100.0f * static_cast<float>(both)) << "coast " << plan.coast;
        }
        before = &plan;
    }
}

// The shallows, 101 wide at most, would lie over each other in narrower ones.
TEST_F(MapLayoutTest, BaysHaveRoomForTheirShallows) {
    constexpr float shallows = 101;
    for (const IslandPlan& plan : all) {
        const Coast coast = MakeCoast(plan);
        for (const std::vector<CoastPoint>& line : coast) {
            for (const CoastPoint& point : line) {
                // A step of 101 outwards from the shore must end in water. Where it ends on land,
                // it has crossed a bay to the other side.
                EXPECT_FALSE(IsWithin(coast, point.place + point.outward * shallows)) << "coast " << plan.coast;
            }
        }
    }
}

TEST_F(MapLayoutTest, ACoastOfFewPointsStaysBesideTheWholeOne) {
    constexpr float deviation = 4;
    // Distance from a place to a segment, whose ends must differ. The share tells how far along
    // the nearest point lies and is clamped to the ends: for (13, 4) and a segment from (0, 0) to
    // (10, 0) it is 1.3, becomes 1, and the distance is that of (3, 4), which is 5.
    const auto distance = [](Vec2 place, Vec2 from, Vec2 to) {
        const Vec2 along = to - from, way = place - from;
        const float share = (way.x * along.x + way.y * along.y) / (along.x * along.x + along.y * along.y);
        return (way - along * std::clamp(share, 0.0f, 1.0f)).Length();
    };
    for (const IslandPlan& plan : all) {
        const Coast whole = MakeCoast(plan);
        for (const float outset : {20.0f, -69.0f}) {
            const Coast simple = Simplified(whole, deviation, outset);
            for (std::size_t i = 0; i < whole.size(); ++i) {
                EXPECT_LT(simple[i].size() * 2, whole[i].size());
                // Both lines are moved by the same outset before they are compared, since a small
                // error in the outward direction grows with the distance from the shore.
                const auto at = [outset](const CoastPoint& point) { return point.place + point.outward * outset; };
                float farthest = 0;
                for (const CoastPoint& point : whole[i]) {
                    float nearest = 1e6f;
                    // Starting from the last point closes the ring: the first segment runs from
                    // the last point to the first, and the exchange makes each end the next start.
                    const CoastPoint* from = &simple[i].back();
                    for (const CoastPoint& to : simple[i]) {
                        nearest = std::min(nearest, distance(at(point), at(*std::exchange(from, &to)), at(to)));
                    }
                    farthest = std::max(farthest, nearest);
                }
                EXPECT_LT(farthest, deviation * 2) << "coast " << plan.coast << " at " << outset;
            }
        }
    }
}

TEST(AreaPiecesTest, FillAnAreaAndLeaveOutItsHoles) {
    const std::vector<Vec2> shore{{0, 0}, {100, 0}, {100, 60}, {60, 100}, {50, 40}, {0, 80}};
    const std::vector<Vec2> lagoon{{20, 10}, {20, 30}, {40, 30}, {40, 10}};
    // Signed area, whose sign tells the direction of the corners. The shore gives 6900, and the
    // lagoon, which runs the other way, gives -400, so the pieces must add up to 6500.
    const auto areaOf = [](const auto& corners) {
        float area = 0;
        for (std::size_t i = 0; i < corners.size(); ++i) {
            const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()];
            area += (from.x * to.y - to.x * from.y) / 2;
        }
        return area;
    };
    float filled = 0;
    for (const AreaPiece& piece : CutIntoPieces({shore, lagoon})) {
        EXPECT_GE(areaOf(piece), 0);
        filled += areaOf(piece);
    }
    EXPECT_NEAR(filled, areaOf(shore) + areaOf(lagoon), 0.1f) << "the lagoon runs the other way round";
}

TEST_F(MapLayoutTest, FingersHitOneLevelOnly) {
    constexpr float nodeWidth = 100;
    for (const IslandPlan& plan : all) {
        for (std::size_t i = 0; i < plan.nodes.size(); ++i) {
            for (std::size_t k = 0; k < i; ++k) {
                EXPECT_GT((plan.nodes[i] - plan.nodes[k]).Length(), nodeWidth + 20)
                    << "coast " << plan.coast << ", levels " << k + 1 << " and " << i + 1;
            }
        }
    }
}

// Also when updates have brought all that can come.
TEST_F(MapLayoutTest, IslandsLieWithinTheirMapFromItsFootUpwards) {
    // Raises the count that all code shares, so it has to be put back at the end; the checks
    // between don't leave the test early.
    const int builtIn = std::exchange(GameConstants::NUM_OF_ISLANDS, layout->MostIslands());
    int found = 0;
    for (int map = 1; map <= 6; ++map) {
        float below = 0;
        for (const IslandPlan& plan : layout->IslandsOf(map)) {
            EXPECT_GT(plan.position.y, below);
            // Half the width is added on the side where the island lies: at x = -200 and 300 wide
            // it reaches 350 from the middle.
            EXPECT_LT(std::abs(plan.position.x) + plan.size.x / 2, MapLayout::MAP_WIDTH / 2);
            below = plan.position.y;
            // Counts on across the maps: before the increment it is the island's index, after it
            // the number in the message.
            EXPECT_EQ(std::ssize(plan.nodes), MapArithmetic::GetNumberOfLevelsOnIsland(found++)) << "island " << found;
        }
        EXPECT_LT(below, layout->HeightOf(map));
    }
    EXPECT_EQ(found, layout->MostIslands());
    GameConstants::NUM_OF_ISLANDS = builtIn;
}

}  // namespace
