#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/UiFrame.h"
#include "engine/input/TouchArea.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Frame.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"
#include "ui/effects/WidgetMotion.h"
#include "ui/layout/FitToMargins.h"
#include "ui/layout/LayoutGroup.h"
#include "ui/layout/ScreenShape.h"
#include "ui/text/ArabicTextConfigurer.h"
#include "ui/widgets/DisableButtonOnClick.h"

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

TEST_F(Layout, ScalesFollowTheScreensShape) {
    constexpr Vec2 phone{1080, 1920}, narrow{1125, 2436}, tablet{1536, 2048};
    EXPECT_NEAR(ScaleToFitScreen::ScaleFor(phone, false), 1.3333f, 1e-4f);
    EXPECT_NEAR(ScaleToFitScreen::ScaleFor(narrow, false), 1.218f, 1e-3f);
    EXPECT_NEAR(ScaleToFitScreen::ScaleFor(tablet, false), 1, 1e-4f);
    EXPECT_NEAR(ScaleToFitScreenWidth::ScaleFor(phone, false), 0.75f, 1e-4f);
    EXPECT_NEAR(ScaleToFitScreenWidth::ScaleFor(narrow, false), 0.763f, 1e-3f);

    const std::pair<Vec2, float> modified[] = {{phone, 1.05f}, {tablet, 1}};
    for (const auto& [screen, scale] : modified) {
        Window::SetSize(screen);
        Object& object = Object::Create("object");
        object.Add<ScaleModifier>();
        EXPECT_FLOAT_EQ(object.Scale().x, scale);
    }
    Window::SetSize(narrow);
    Object& root = Object::CreateInactive("root");
    const UiFrame& frame = root.Add<UiFrame>();
    root.Add<SuperWideUiRootFixer>();
    root.SetActive(true);
    EXPECT_FLOAT_EQ(frame.Size().x, SuperWideUiRootFixer::fittedWidth);
}

// The world shows 1024 units of height, so a phone is 576 wide.
TEST_F(Layout, ABlockShrinksUntilItFitsBetweenItsMargins) {
    struct Case {
        Vec2 content;
        float left;
        float scale;
        float x;
    };
    const Case cases[] = {{{100, 100}, 0, 1, 0}, {{1152, 100}, 0, 0.5f, 0}, {{100, 100}, 76, 1, 38}};
    for (const Case& one : cases) {
        Sprite& block = MakeSprite(one.content);
        block.Host().SetPosition({7, 7});
        auto& fit = block.Host().Add<FitToMargins>();
        fit.portraitMargins.left.value = one.left;
        for (int i = 0; i < FitToMargins::CALCULATION_FRAMES; ++i) RunFrame();
        EXPECT_NEAR(block.Host().Scale().x, one.scale, 1e-3f);
        EXPECT_NEAR(block.Host().WorldPosition().x, one.x, 1e-2f);
        EXPECT_FLOAT_EQ(block.Host().WorldPosition().y, 0);
        block.Host().DestroyNow();
    }
}

TEST_F(Layout, ARowShrinksStepByStepOnceAWordMadeItTooWide) {
    Object& row = Object::Create("row");
    MakeSprite({600, 50}, &row);
    row.Add<ScaleToFitCustomWidth>();
    RunFrame();
    EXPECT_FLOAT_EQ(row.Scale().x, 1);
    NotificationCenter::Post(NotificationType::WordMatchAnimationComplete, "word");
    for (const float scale : {0.9f, 0.81f, 0.81f}) {
        RunFrame();
        EXPECT_NEAR(row.Scale().x, scale, 1e-5f);
    }
}

TEST_F(Layout, ArabicTextsTakeTheMiddleOfTheirSizes) {
    struct Case {
        float height;
        float forced;
        float size;
    };
    for (const Case& one : {Case{1920, -1, 50}, Case{1919, -1, 37.5f}, Case{1000, 40, 30}}) {
        Window::SetSize({1080, one.height});
        Object& object = Object::CreateInactive("text");
        Label& label = object.Add<Label>();
        label.minSize = 20;
        label.size = 250;
        object.Add<ArabicTextConfigurer>().forceSize = one.forced;
        object.SetActive(true);
        EXPECT_FLOAT_EQ(label.size, one.size);
        object.SetActive(false);
        object.SetActive(true);
        EXPECT_FLOAT_EQ(label.size, one.size) << "the same when it is shown again";
    }
}

TEST_F(Layout, ATapOnOneGuardedButtonLeavesAllDeafForAMoment) {
    std::vector<TouchArea*> areas;
    for (int i = 0; i < 2; ++i) {
        Object& button = Object::Create("button");
        areas.push_back(&button.Add<TouchArea>());
        button.Add<DisableButtonOnClick>();
    }
    areas[0]->Click();
    EXPECT_FALSE(areas[0]->IsEnabled() || areas[1]->IsEnabled());
    Clock::HoldScale("pause", 0);
    for (double passed = 0; passed < 0.35; passed += 1.0 / 30) RunFrame();
    EXPECT_TRUE(areas[0]->IsEnabled() && areas[1]->IsEnabled());
    Clock::ReleaseScale("pause");
}

TEST_F(Layout, AWidgetGrowsFromNothingToItsSize) {
    Sprite& sprite = MakeSprite({200, 100});
    sprite.Host().Add<WidgetSizeLerp>();
    RunFrame(1.0 / 60);
    EXPECT_EQ(sprite.size, Vec2(3, 1));
    for (int i = 0; i < 900; ++i) RunFrame(1.0 / 60);
    EXPECT_EQ(sprite.size, Vec2(200, 100));
}

}  // namespace
