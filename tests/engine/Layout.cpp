/*
 * Tests how things on the screen are laid out and how they answer to touch and typing. Objects are
 * built in the World, mostly inactive until their components are set up, and then activated. The
 * layout tests read positions straight away, while the input tests post window events and run a
 * frame for each, so that Input::Step hands them on. Clock, Window, Input, World and the frame
 * steps are shared by the whole process, so the fixture sets them up and puts them back around
 * each test.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/draw/Anchor.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/UiFrame.h"
#include "engine/input/Button.h"
#include "engine/input/Input.h"
#include "engine/input/ScrollView.h"
#include "engine/input/TextField.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"

namespace {

using Kind = WindowEvent::Kind;

class Layout : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        Window::SetSize({1000, 1000});
        // Registered for each test because TearDown clears the frame steps. Without it RunFrame
        // would not take in the events that are posted.
        OnFrame(FramePhase::Input, Input::Step);
    }
    void TearDown() override {
        World::Clear();
        Input::Reset();
        ClearFrameSteps();
        Window::SetSafeMargins(0, 0, 0, 0);
    }
};

TEST_F(Layout, AFrameShowsAllOfItsReferenceOnAnyScreen) {
    Object& ui = Object::Create("ui");
    UiFrame& frame = ui.Add<UiFrame>();
    frame.reference = {500, 1000};
    // The reference is twice as high as it is wide. The first two screens are wider in shape, so
    // their height sets the scale (2048 / 1000 = 2.048 for the first); the third is narrower, so
    // its width does (1080 / 500 = 2.16).
    for (const Vec2 screen : {Vec2{1536, 2048}, Vec2{1080, 1920}, Vec2{1080, 2400}}) {
        Window::SetSize(screen);
        frame.Fit();
        // The frame's origin is in its middle, so opposite corners lie half of the reference away
        // from it. Half a pixel is left for rounding.
        for (const Vec2 corner : {Vec2{-250, -500}, Vec2{250, 500}}) {
            const Vec2 pixel = Camera::MainToScreen() * ui.ToWorld(corner);
            EXPECT_TRUE((Rect{{-0.5f, -0.5f}, screen + Vec2{0.5f, 0.5f}}).Contains(pixel)) << pixel.x << "," << pixel.y;
        }
    }
}

TEST_F(Layout, AnchorsKeepToTheirSideBelowTheNotch) {
    Object& ui = Object::CreateInactive("ui");
    ui.Add<UiFrame>().reference = {500, 0};
    Object& bar = Object::Create("bar", &ui);
    Anchor& anchor = bar.Add<Anchor>();
    anchor.place = {0.5f, 1};
    anchor.offset = {0, -10};
    Window::SetSafeMargins(0, 0, 0, 100);
    ui.SetActive(true);
    // 1000 pixels across show 500 units, so one unit is 2 pixels and the top edge lies 250 units
    // above the middle. The margin of 100 pixels takes 50 units and the offset 10, which leaves
    // 190.
    EXPECT_NEAR(bar.Position().y, 250 - 50 - 10, 0.01);
}

TEST_F(Layout, OnABoardAnchorsKeepToItsSides) {
    Object& ui = Object::CreateInactive("ui");
    ui.Add<UiFrame>().reference = {500, 0};
    Object& poster = Object::Create("poster", &ui);
    poster.SetScale(0.5f);
    poster.Add<UiFrame>().board = {300, 400};
    Object& title = Object::Create("title", &poster);
    title.Add<Anchor>().place = {0.5f, 1};
    // A margin that must not count here: the title hangs on the poster's edge, not on the
    // screen's.
    Window::SetSafeMargins(0, 0, 0, 100);
    ui.SetActive(true);
    // The top of a board 400 high is 200 above its middle, with nothing taken off for the margin.
    // The poster also keeps the scale it was given, as a board isn't fitted to the screen.
    EXPECT_NEAR(title.Position().y, 200, 0.01);
    EXPECT_EQ(poster.Scale().y, 0.5f);
}

TEST_F(Layout, TemplatesSetWhatIsDrawnAndTouched) {
    const Log::Capture log;
    const Object* made = Template::MakeFrom(ParseJson(R"({ "name": "buy", "components": [
        { "type": "Panel", "layer": "popups", "order": 3, "clipSize": [10, 20] },
        { "type": "Sprite", "image": "buttonGo", "mode": "sliced", "color": "#ff0000", "effect": { "grey": 1 } },
        { "type": "Label", "text": "Buy", "align": "left", "shadow": [0, -5] },
        { "type": "Button", "onClick": "OnBuyMsg", "interactable": false } ] })"),
                                            "test");
    ASSERT_TRUE(made);
    // Checked before the fields, because a complaint in the log tells more than a wrong value
    // further down.
    EXPECT_EQ(log.Lines(), std::vector<std::string>{});
    EXPECT_EQ(made->Get<Panel>()->layer, Layer("popups"));
    EXPECT_EQ(made->Get<Sprite>()->image, Image("buttonGo"));
    EXPECT_EQ(made->Get<Sprite>()->effect.grey, 1);
    EXPECT_EQ(made->Get<Label>()->align, TextAlign::Left);
    EXPECT_FALSE(made->Get<Button>()->isInteractable);
}

TEST_F(Layout, AListFollowsTheFingerGlidesAndComesBackFromItsEnd) {
    Object& view = Object::CreateInactive("view");
    view.Add<Sprite>().size = {500, 500};
    view.Add<TouchArea>();
    Object& rows = Object::Create("rows", &view);
    ScrollView& scroll = view.Add<ScrollView>();
    scroll.content = rows;
    scroll.reach = {0, 300};
    view.SetActive(true);
    // Heights are pixels from the middle of the window. Each event gets a frame of its own, so a
    // row of moves has a speed.
    const auto touch = [](Kind kind, float y) {
        Input::Post({kind, 0, {500, 500 + y}, {}});
        RunFrame();
    };
    touch(Kind::PointerDown, 0);
    for (float y = 20; y <= 100; y += 20) touch(Kind::PointerMove, y);
    // 100 pixels of the finger are 102.4 units in the world, hence the factor.
    EXPECT_NEAR(rows.Position().y, 100 * 1.024f, 0.1);
    touch(Kind::PointerUp, 100);
    for (int i = 0; i < 10; ++i) RunFrame();
    EXPECT_GT(rows.Position().y, 120) << "it glides on";

    // The new touch catches the list while it glides. Pulling 400 pixels takes it beyond its reach
    // of 300, which is allowed as long as the finger holds it; after the release it has to settle
    // exactly on the end, where Progress is 1.
    touch(Kind::PointerDown, 0);
    touch(Kind::PointerMove, 400);
    EXPECT_GT(rows.Position().y, 300);
    touch(Kind::PointerUp, 400);
    for (int i = 0; i < 200; ++i) RunFrame();
    EXPECT_EQ(scroll.Progress(), 1);
}

TEST_F(Layout, ATextFieldTakesWhatIsTypedUpToItsLength) {
    Object& object = Object::CreateInactive("name");
    Label& label = object.Add<Label>();
    TextField& field = object.Add<TextField>();
    field.label = label;
    field.hint = "your name";
    field.maxLength = 3;
    object.SetActive(true);
    EXPECT_EQ(label.text, "your name");
    const auto send = [](Kind kind, const char* text) {
        Input::Post({kind, 0, {}, text});
        RunFrame();
    };
    send(Kind::TextTyped, "x");
    EXPECT_EQ(field.text, "") << "without focus";
    field.SetFocused(true);
    // Length counts letters, not bytes: "né" is two letters in three bytes of UTF-8, so one more
    // fits and the second s is dropped.
    send(Kind::TextTyped, "né");
    send(Kind::TextTyped, "ss");
    EXPECT_EQ(label.text, "nés");
    send(Kind::KeyDown, "Backspace");
    // The second Backspace has to take the whole é; removing a single byte would leave half a
    // letter behind.
    send(Kind::KeyDown, "Backspace");
    EXPECT_EQ(field.text, "n");

    // The text in the field now counts as a suggestion, so "A" replaces the "n" and ends that
    // state, and "l" is appended as usual.
    field.isProposal = true;
    send(Kind::TextTyped, "A");
    send(Kind::TextTyped, "l");
    EXPECT_EQ(field.text, "Al") << "the first letter takes the place of what was proposed";
}

}  // namespace
