#include <gtest/gtest.h>

#include "engine/draw/Sprite.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ui/layout/LayoutGroup.h"

namespace {

class Layout : public testing::Test {
  protected:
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
    EXPECT_EQ(column.size, Vec2(120, 70));
    EXPECT_EQ(first.Host().Position(), Vec2(0, 0));
    EXPECT_EQ(second.Host().Position(), Vec2(0, -40));

    Sprite& row = MakeSprite({});
    row.Host().Add<LayoutGroup>().arrangement = ArrangementType::Horizontal;
    const Sprite& left = MakeSprite({40, 40}, &row.Host());
    const Sprite& right = MakeSprite({60, 20}, &row.Host());
    RunFrame();
    EXPECT_EQ(row.size, Vec2(100, 40));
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
    EXPECT_EQ(outerGroup.Size(), Vec2(80, 60));
}

}  // namespace
