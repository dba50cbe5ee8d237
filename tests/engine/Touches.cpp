/*
 * Sends made-up pointer and key events through Input and checks who hears them, in which order and
 * with what words. Things placed on the screen carry an Ear, which writes what it is told into one
 * shared list, and Heard hands that list over and empties it. An event takes effect at once
 * because Send posts it and steps Input in the same call; RunFrame is needed only where time must
 * pass. The fixture sets up a hand-driven clock, a window and a camera before each case, and
 * clears the world and the input after it.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/input/Input.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/run/StillScreen.h"
#include "engine/time/Clock.h"

namespace {

using Kind = WindowEvent::Kind;
// Shared by all Ears and outliving the fixture, so SetUp empties it before each case.
std::vector<std::string> heard;

// Hears touches in two ways: as a TouchListener it gets presses and drags directly, while OnClick
// and OnBuyMsg are found by the names given in Describe. Notes begin with the host's name, so the
// list also tells who heard.
struct Ear : Component, TouchListener {
    void Note(const std::string& what) const { heard.push_back(Host().Name() + " " + what); }
    void OnPress(bool isDown) override { Note(isDown ? "down" : "up"); }
    void OnDrag(Vec2 pixels) override { Note(Text("drag ", pixels.x, ",", pixels.y)); }
    void OnDragEnd() override { Note("drag end"); }
    void OnClick() { Note("click"); }
    void OnBuyMsg(const std::string& what) { Note("buy " + what); }
    static void Describe(Class<Ear>& c) {
        // The string in a button's onClick is looked up among these names. Without the
        // registration neither handler could be called by name.
        c.Handler("OnClick", &Ear::OnClick);
        c.Handler("OnBuyMsg", &Ear::OnBuyMsg);
    }
};

// A screen of 1000 pixels, one for each unit, the origin in its centre.
class Touches : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        Window::SetSize({1000, 1000});
        // The reference equals the window size, which makes one unit one pixel. The distances in
        // the cases depend on that.
        Object::Create("camera").Add<Camera>().reference = {1000, 1000};
        heard.clear();
    }
    void TearDown() override {
        World::Clear();
        Input::Reset();
    }

    // The sprite gives the area its extent, 50 units to each side of the position. Pass Button as
    // Area to get a button in place of a plain touch area.
    template <class Area = TouchArea>
    static Area& Place(std::string name, Vec2 position, Object* parent = nullptr) {
        Object& object = Object::Create(std::move(name), parent);
        object.SetPosition(position);
        object.Add<Sprite>().size = {100, 100};
        object.Add<Ear>();
        return object.Add<Area>();
    }
    static void Send(Kind kind, Vec2 place, int pointer = 0) {
        // Cases count from the centre of the screen, window events from its corner: the place
        // {150, 0} is posted as {650, 500}.
        Input::Post({kind, pointer, place + Vec2{500, 500}, {}});
        Input::Step();
    }
    static void Tap(Vec2 place) {
        Send(Kind::PointerDown, place);
        Send(Kind::PointerUp, place);
    }
    // Leaves the list empty, so that the next check sees only what came after this one.
    static std::vector<std::string> Heard() { return std::exchange(heard, {}); }
    using List = std::vector<std::string>;
};

TEST_F(Touches, TheUppermostAreaTakesTheTouch) {
    TouchArea& below = Place("below", {});
    Place("above", {50, 0});
    // The areas reach from -50 to 50 and from 0 to 100, so 20 lies in both. At equal depth the one
    // created later is on top.
    Tap({20, 0});
    EXPECT_EQ(Heard(), (List{"above down", "above up", "above click"}));
    // A greater depth outweighs the order of creation.
    below.depth = 1;
    Tap({20, 0});
    EXPECT_EQ(Heard(), (List{"below down", "below up", "below click"}));
    Tap({200, 0});
    EXPECT_EQ(Heard(), List{});
}

TEST_F(Touches, ADragGoesWhereItBeganAndIsNoClick) {
    Place("tile", {});
    Send(Kind::PointerDown, {});
    Send(Kind::PointerMove, {15, 0});
    Send(Kind::PointerMove, {30, -5});
    Send(Kind::PointerUp, {30, -5});
    // A drag tells the way since the last event, not since the press: from 15,0 to 30,-5 is 15,-5.
    // No click follows the release.
    EXPECT_EQ(Heard(), (List{"tile down", "tile drag 15,0", "tile drag 15,-5", "tile up", "tile drag end"}));
}

TEST_F(Touches, ClippedClosedAndHiddenThingsFeelNothing) {
    Object& list = Object::Create("list");
    Panel& panel = list.Add<Panel>();
    panel.clipSize = {100, 100};
    Place("row", {60, 0}, &list);
    // The row reaches from 10 to 110, but the panel shows only -50 to 50. So 80 is on the row yet
    // cut off, and 40 is on the part that can be seen.
    Tap({80, 0});
    EXPECT_EQ(Heard(), List{}) << "outside the panel";
    Tap({40, 0});
    // The three are down, up and click.
    EXPECT_EQ(Heard().size(), 3u);
    panel.isTouchable = false;
    Tap({40, 0});
    EXPECT_EQ(Heard(), List{});
    panel.isTouchable = true;
    Input::SetTouchEnabled(false);
    Tap({40, 0});
    EXPECT_EQ(Heard(), List{});
}

TEST_F(Touches, AButtonCallsItsNamedHandlerAboveAndItsCallback) {
    Object& shop = Object::Create("shop");
    shop.Add<Ear>();
    Button& button = Place<Button>("button", {}, &shop);
    button.onClick = "OnBuyMsg";
    button.argument = "coins";
    // With no Ear of its own, the button has to look further up for its handler and finds it on
    // the shop. DeleteDestroyed carries the removal out before the first touch.
    button.Host().Get<Ear>()->Remove();
    World::DeleteDestroyed();
    int calls = 0;
    button.clicked = [&calls] {
        ++calls;
        // An error in the callback must end up in the log and not break the input step. The count
        // goes up first, so the call is seen all the same.
        throw std::runtime_error("nobody at the till");
    };
    const Log::Capture log;
    Send(Kind::PointerDown, {});
    EXPECT_LT(button.Host().Scale().x, 1) << "it gives way in the same frame";
    Send(Kind::PointerUp, {});
    EXPECT_EQ(Heard(), (List{"shop down", "shop up", "shop buy coins"}));
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(log.Has("nobody at the till"));
    button.isInteractable = false;
    Tap({});
    EXPECT_EQ(calls, 1);
}

TEST_F(Touches, ATapIsOneClickForEachThatHearsIt) {
    Object& shop = Object::Create("shop");
    Button& button = Place<Button>("button", {}, &shop);
    button.onClick = "OnBuyMsg";
    Tap({});
    // The button's own Ear answers to OnBuyMsg, so the search goes no further up. The argument is
    // empty, hence the space at the end.
    EXPECT_EQ(Heard(), (List{"button down", "button up", "button click", "button buy "}));
    shop.Add<Ear>();
    button.onClick = "OnClick";
    Tap({});
    // The button has heard its click already, so the name OnClick is looked for above it. Calling
    // the button's Ear again would note the same click twice.
    EXPECT_EQ(Heard(), (List{"button down", "button up", "button click", "shop click"}));
}

TEST_F(Touches, AButtonSpringsBackToTheSizeThatOthersGiveItMeanwhile) {
    Button& button = Place<Button>("button", {});
    // Sixty frames give the spring time to settle.
    const auto rest = [] {
        for (int i = 0; i < 60; ++i) RunFrame();
    };
    Send(Kind::PointerDown, {});
    rest();
    EXPECT_LT(button.Host().Scale().x, 0.95f);
    button.Host().SetScale(1.5f);  // as a dialog that opens does
    Send(Kind::PointerUp, {});
    rest();
    // The release must lead to the size set during the press, not to the one remembered from
    // before it.
    EXPECT_EQ(button.Host().Scale(), (Vec2{1.5f, 1.5f}));
}

TEST_F(Touches, AButtonMayEndItselfInItsClick) {
    Button& button = Place<Button>("button", {});
    // The button is destroyed while its click is still being handled. The second tap finds nothing
    // there and adds no notes.
    button.clicked = [&button] { button.Host().Destroy(); };
    Tap({});
    Tap({});
    EXPECT_EQ(Heard(), (List{"button down", "button up", "button click"}));
}

TEST_F(Touches, TwoFingersAreFollowedApart) {
    Send(Kind::PointerDown, {0, 0}, 1);
    Send(Kind::PointerDown, {100, 0}, 2);
    Send(Kind::PointerMove, {150, 0}, 2);
    ASSERT_EQ(Input::Fingers().size(), 2u);
    // Movement is told per finger and step: the first finger has not moved, and the second went
    // from 100 to 150.
    EXPECT_EQ(Input::Fingers()[0].moved, (Vec2{0, 0}));
    EXPECT_EQ(Input::Fingers()[1].moved, (Vec2{50, 0}));
    Send(Kind::PointerUp, {0, 0}, 1);
    // With the first finger lifted, the position follows the one that remains: 150 + 500 = 650.
    EXPECT_EQ(Input::Position(), (Vec2{650, 500}));
}

TEST_F(Touches, KeysCountForOneFrame) {
    Input::Post({Kind::KeyDown, 0, {}, "AC Back"});
    Input::Step();
    EXPECT_TRUE(Input::WasKeyPressed(Input::backKey));
    // A step without new events forgets the key.
    Input::Step();
    EXPECT_FALSE(Input::WasKeyPressed(Input::backKey));
}

TEST_F(Touches, AStillScreenIsOneThatNobodyHasTouchedForAMoment) {
    Object& dialog = Object::Create("dialog");
    dialog.Add<StillScreen>();
    RunFrame(0.5);
    EXPECT_FALSE(StillScreen::IsAnyShown()) << "it may still be arriving";
    // Together 0.5 + 0.6 = 1.1 seconds without a touch, which is long enough.
    RunFrame(0.6);
    EXPECT_TRUE(StillScreen::IsAnyShown());
    Send(Kind::PointerDown, {});
    // A finger that stays down keeps the screen from being still, however long it rests. The time
    // counts anew from the release.
    RunFrame(2);
    EXPECT_FALSE(StillScreen::IsAnyShown());
    Send(Kind::PointerUp, {});
    RunFrame(1.1);
    EXPECT_TRUE(StillScreen::IsAnyShown());
    dialog.Destroy();
    RunFrame(2);
    EXPECT_FALSE(StillScreen::IsAnyShown());
}

}  // namespace
