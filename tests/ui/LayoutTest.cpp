/*
 * Checks that layout groups place their children and take their size from them, and that a long
 * list gets by with a few rows. Each test builds objects in an empty world and runs whole frames,
 * because sizes and places are settled during a frame and not when a child is added.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ui/layout/LayoutGroup.h"
#include "ui/layout/LongList.h"

namespace {

class Layout : public testing::Test {
  protected:
    // Clock and window size are fixed, so that results don't depend on the machine.
    void SetUp() override {
        Clock::DriveByHand();
        Window::SetSize({1080, 1920});
    }
    void TearDown() override { World::Clear(); }

    static Sprite& MakeSprite(Vec2 size, Object* parent = nullptr, Vec2 pivot = {0.5f, 0.5f}) {
        Sprite& sprite = Object::Create("sprite", parent).Add<Sprite>();
        sprite.size = size;
        sprite.pivot = pivot;
        return sprite;
    }
};

TEST_F(Layout, GroupsStackTheirActiveChildrenAndTakeTheirSize) {
    constexpr Vec2 topLeft{0, 1};
    Sprite& column = MakeSprite({}, nullptr, topLeft);
    column.Host().Add<LayoutGroup>();
    const Sprite& first = MakeSprite({100, 40}, &column.Host(), topLeft);
    const Sprite& second = MakeSprite({120, 30}, &column.Host(), topLeft);
    MakeSprite({200, 50}, &column.Host(), topLeft).Host().SetActive(false);
    RunFrame();
    // The column is as wide as its widest active child, 120, and as high as both together, 40 +
    // 30. The hidden child of 200 by 50 adds nothing.
    EXPECT_EQ(column.size, Vec2(120, 70));
    EXPECT_EQ(first.Host().Position(), Vec2(0, 0));
    EXPECT_EQ(second.Host().Position(), Vec2(0, -40));

    Sprite& row = MakeSprite({});
    row.Host().Add<LayoutGroup>().arrangement = ArrangementType::Horizontal;
    const Sprite& left = MakeSprite({40, 40}, &row.Host());
    const Sprite& right = MakeSprite({60, 20}, &row.Host());
    RunFrame();
    EXPECT_EQ(row.size, Vec2(100, 40));
    // Pivots are in the middle here. The row reaches from -50 to 50, so the left sprite is centred
    // at -50 + 20 = -30 and the right one at -50 + 40 + 30 = 20. Both hang from the top edge at
    // 20, which puts the lower sprite at 20 - 10 = 10.
    EXPECT_EQ(left.Host().Position(), Vec2(-30, 0));
    EXPECT_EQ(right.Host().Position(), Vec2(20, 10));
}

TEST_F(Layout, AGroupWithinAnotherSettlesWithItInOneFrame) {
    Object& outer = Object::Create("outer");
    const LayoutGroup& outerGroup = outer.Add<LayoutGroup>();
    Object& inner = Object::Create("inner", &outer);
    inner.Add<LayoutGroup>();
    MakeSprite({50, 20}, &inner);
    MakeSprite({50, 20}, &outer);
    RunFrame();
    EXPECT_EQ(outerGroup.Size(), Vec2(50, 40));
    MakeSprite({80, 20}, &inner);
    RunFrame();
    // The inner group grew to 80 by 40, and the outer one adds its own sprite of 20. A group that
    // measured before its inner one would still have the old size after this single frame.
    EXPECT_EQ(outerGroup.Size(), Vec2(80, 60));
}

// Five hundred names need no more rows than the window shows, and each shows the right one wherever the list stands.
TEST_F(Layout, ALongListMakesFewRowsAndUsesThemAgain) {
    Object& window = Object::Create("window");
    auto& panel = window.Add<Panel>();
    panel.clipSize = {800, 1000};
    window.Add<TouchArea>();
    Object& sheet = Object::Create("sheet", &window);
    window.Add<ScrollView>().content = sheet;
    Object& rows = Object::Create("rows", &sheet);
    auto& list = Object::Create("list").Add<LongList>();
    list.window = panel;
    list.rows = rows;
    list.row = "parts/Palm";
    list.step = {0, -100};

    // Each row takes its index as its name, which lets the test tell what a row shows after it was
    // used again.
    list.Show(500, [](Object& row, int index) { row.SetName(Text(index)); });
    EXPECT_LE(rows.Children().size(), 2u) << "a few a frame";
    for (int i = 0; i < 20; ++i) RunFrame();
    // A window of 1000 holds ten rows of 100, and two more cover the edges while scrolling.
    EXPECT_EQ(rows.Children().size(), 12u);
    for (const int wanted : {0, 17, 250, 499}) {
        list.ScrollTo(wanted);
        RunFrame();
        const auto isIt = [wanted](const Object* row) { return row->IsActive() && row->Name() == Text(wanted); };
        const auto row = std::ranges::find_if(rows.Children(), isIt);
        ASSERT_NE(row, rows.Children().end()) << wanted;
        // The window stands at the origin and is 1000 high, so it ends 500 above and below.
        EXPECT_LE(std::abs((*row)->WorldPosition().y), 500) << "within the window";
    }
    EXPECT_EQ(rows.Children().size(), 12u);
}

}  // namespace
