/*
 * Checks how screens take turns: what opens hides the one before it, and what closes brings back
 * the last one still on the stack. The fixture builds small screens of two kinds, Page on
 * UIScreenBase and Dialog beside a ScreenBase, and drives the clock by hand so that a test can act
 * in the middle of a slide. The stacks are reached through static functions and so are shared
 * between tests, which is why the fixture resets them. The last tests cover the slides themselves
 * and the list that stacks rows.
 */
#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ui/screens/Dialog.h"
#include "ui/screens/ListBase.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/screens/UITransitions.h"

namespace {

struct Page : UIScreenBase {
    int shown = 0;
    // The count tells a fresh opening, which adds one, from a mere return, which must leave it
    // alone.
    void ShowData() override { ++shown; }
};

struct LeavingPage : Page {
    // Closes itself from within its own return, so the stack is asked for the next screen while it
    // is still bringing this one back.
    void ComeBack() override {
        Page::ComeBack();
        ClosedByPlayerMsg();
    }
};

class ScreenProtocol : public testing::Test {
  protected:
    void SetUp() override { Clock::DriveByHand(); }
    void TearDown() override {
        World::Clear();
        // Screens left open by one test would otherwise still be counted and brought back in the
        // next.
        ScreenStack::Newer().Reset();
        ScreenStack::Older().Reset();
    }
    template <class Screen = Page>
    static Screen& MakePage(const char* name) {
        // Stays inactive until it is opened, so that the panel and the screen are both in place by
        // then. The panel child slides to its hidden position 1600 away, which gives hides a
        // duration to interrupt.
        Object& object = Object::CreateInactive(name);
        UITransitions& panel = Object::Create("panel", &object).Add<UITransitions>();
        panel.hiddenPosition = {0, 1600};
        return object.Add<Screen>();
    }
    // Has no UITransitions, so its hide has no slide to wait for and ends after a second instead.
    // Waits of 1.2 seconds cover that too.
    static Dialog& MakeDialog(const char* name) {
        Object& object = Object::CreateInactive(name);
        object.Add<ScreenBase>();
        return object.Add<Dialog>();
    }
    static void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 30) RunFrame();
    }
    const Log::Capture quiet;
};

TEST_F(ScreenProtocol, WhatOpensHidesTheOthersAndClosingBringsBackTheLastOne) {
    Page& a = MakePage("a");
    Page& b = MakePage("b");
    Page& c = MakePage("c");
    for (Page* page : {&a, &b, &c}) {
        page->Open();
        Wait(1.2);
    }
    EXPECT_FALSE(a.IsOpen() || b.IsOpen());
    // Hidden screens still count, since they stay on the stack to come back.
    EXPECT_EQ(UIScreenBase::NumOfDialogs(), 3);

    c.ClosedByPlayerMsg();
    Wait(1.2);
    EXPECT_TRUE(b.IsOpen());
    EXPECT_FALSE(a.IsOpen() || c.IsOpen());
    EXPECT_EQ(b.shown, 1) << "it comes back as it was";
    b.ClosedByPlayerMsg();
    Wait(1.2);
    EXPECT_TRUE(a.IsOpen());
    EXPECT_EQ(UIScreenBase::NumOfDialogs(), 1);
}

TEST_F(ScreenProtocol, AScreenThatReturnsWhileItsOwnHideRunsStaysInTheProtocol) {
    Page& below = MakePage("below");
    Page& above = MakePage("above");
    below.Open();
    Wait(1);
    above.Open();
    // A single frame, so the hide of `below` has begun but cannot have ended.
    RunFrame();
    above.ClosedByPlayerMsg();  // `below` is still sliding out
    Wait(1.2);
    EXPECT_TRUE(below.IsOpen());
    EXPECT_EQ(UIScreenBase::NumOfDialogs(), 1);
    // Being visible is not enough: a third screen shows that `below` can still be hidden and
    // brought back after its interrupted hide.
    Page& next = MakePage("next");
    next.Open();
    Wait(1.2);
    EXPECT_FALSE(below.IsOpen()) << "it still makes room";
    next.ClosedByPlayerMsg();
    Wait(1.2);
    EXPECT_TRUE(below.IsOpen()) << "and still comes back";
}

TEST_F(ScreenProtocol, AScreenThatWasAboutToLeaveLeavesAsItComesBack) {
    Page& below = MakePage("below");
    LeavingPage& leaving = MakePage<LeavingPage>("leaving");
    Page& above = MakePage("above");
    // The cast is needed because all entries of a braced list in a range-for must have one type.
    for (Page* page : {&below, static_cast<Page*>(&leaving), &above}) {
        page->Open();
        Wait(1.2);
    }
    // One close sets off two: `leaving` comes back and closes itself, which in turn brings back
    // `below`.
    above.ClosedByPlayerMsg();
    Wait(1.2);
    EXPECT_FALSE(leaving.IsOpen() || above.IsOpen());
    EXPECT_TRUE(below.IsOpen());
    EXPECT_EQ(UIScreenBase::NumOfDialogs(), 1);
}

TEST_F(ScreenProtocol, AScreenThatClosesBelowAnotherOneDoesNotComeBack) {
    Page& lowest = MakePage("lowest");
    Page& below = MakePage("below");
    Page& above = MakePage("above");
    // A wait of 0.01 runs exactly one frame, 1.2 about 36. In the second round `lowest` is still
    // open from the first and is opened again, yet the count must come to 2 and not 3.
    for (const double sinceOpened : {0.01, 1.2}) {  // `below` still makes room, or is hidden
        for (Page* page : {&lowest, &below, &above}) {
            page->Open();
            Wait(page == &above ? sinceOpened : 1.2);
        }
        below.ClosedByPlayerMsg();
        Wait(1.2);
        EXPECT_TRUE(above.IsOpen());
        EXPECT_EQ(UIScreenBase::NumOfDialogs(), 2);
        above.ClosedByPlayerMsg();
        Wait(1.2);
        EXPECT_TRUE(lowest.IsOpen());
        EXPECT_FALSE(below.IsOpen() || above.IsOpen());
    }
}

// Screens of both generations open and close at any moment, also while others slide.
TEST_F(ScreenProtocol, OneScreenShowsAtATimeAndNoneIsLost) {
    // Hides the different calls of the two kinds behind one pair of functions. `isOpen` is what
    // the test expects, and stays true for a screen that is merely hidden under another.
    struct Known {
        ScreenBase* screen;
        std::function<void()> open;
        std::function<void()> close;
        bool isOpen = false;
    };
    const auto isShown = [](const Known& known) { return known.screen->Host().IsActive(); };
    for (unsigned seed = 0; seed < 300; ++seed) {
        SCOPED_TRACE(seed);
        // The seed fixes the whole course of a run, and the trace names it, so a failure can be
        // repeated alone.
        Random::Seed(seed);
        std::vector<Known> all;
        for (int i = 0; i < 3; ++i) {
            Page& page = MakePage("newer");
            all.push_back({&page, [&page] { page.Open(); }, [&page] { page.ClosedByPlayerMsg(); }});
            Dialog& dialog = MakeDialog("older");
            ScreenBase& screen = *dialog.Host().Get<ScreenBase>();
            all.push_back({&screen, [&screen] { screen.Show(); }, [&dialog] { dialog.ClosedByPlayerMsg(); }});
        }
        for (int step = 0; step < 8; ++step) {
            Known& known = all[static_cast<std::size_t>(Random::Below(static_cast<int>(all.size())))];
            const bool canClose = known.isOpen && isShown(known);
            // Closes only what is both open and visible, and opens only what is closed and has
            // finished hiding. Any other pick, such as an open screen hidden under another, just
            // lets time pass.
            if (canClose || (!known.isOpen && !isShown(known))) {
                known.isOpen = !known.isOpen;
                known.isOpen ? known.open() : known.close();
            }
            // From no frame at all up to 39 of them, so the next step may come before, during or
            // after a slide.
            Wait(Random::Below(40) / 30.0);
        }
        Wait(1.2);
        // The number is taken once, before the loop. Each pass must find exactly one visible
        // screen, and closing it must uncover the next until none is left.
        for (auto left = std::ranges::count_if(all, &Known::isOpen); left > 0; --left) {
            ASSERT_EQ(std::ranges::count_if(all, isShown), 1);
            Known& shown = *std::ranges::find_if(all, isShown);
            ASSERT_TRUE(std::exchange(shown.isOpen, false)) << "it was closed";
            shown.close();
            Wait(1.2);
        }
        ASSERT_TRUE(std::ranges::none_of(all, isShown));
        // The stacks are not reset between seeds, so the next run relies on every screen having
        // been closed above.
        World::Clear();
    }
}

TEST_F(ScreenProtocol, BothGenerationsMakeRoomForEachOther) {
    Dialog& older = MakeDialog("older");
    Page& newer = MakePage("newer");
    older.Host().Get<ScreenBase>()->Show();
    EXPECT_EQ(Dialog::NumOfDialogs(), 1);
    newer.Open();
    Wait(1.2);
    EXPECT_FALSE(older.Host().IsActive()) << "without transitions a hide ends after a second";
    newer.ClosedByPlayerMsg();
    EXPECT_TRUE(older.Host().IsActive());
    // Taken off its stack, the dialog must not return when the next page opens and closes.
    older.RemoveFromStack(true);
    Wait(1.2);
    newer.Open();
    newer.ClosedByPlayerMsg();
    Wait(1.2);
    EXPECT_FALSE(older.Host().IsActive());
}

TEST_F(ScreenProtocol, ADestroyedScreenOnTheStackDoesNotHoldBackThoseBelow) {
    Page& a = MakePage("a");
    Page& b = MakePage("b");
    Page& c = MakePage("c");
    for (Page* page : {&a, &b, &c}) {
        page->Open();
        Wait(1.2);
    }
    b.Destroy();
    // Lets a frame pass, so that closing `c` finds an entry on the stack whose screen is gone. It
    // must be skipped and noted in the log, and `a` must come back.
    RunFrame();
    c.ClosedByPlayerMsg();
    Wait(1.2);
    EXPECT_TRUE(a.IsOpen());
    EXPECT_TRUE(quiet.Has("There was a null in the Stack."));
}

TEST_F(ScreenProtocol, ElementsSlideInRealTimeAndTurnRoundHalfWay) {
    Object& object = Object::Create("element");
    object.SetPosition({5, 0});
    UITransitions& element = object.Add<UITransitions>();
    // With the scale held at 0 scaled time stands still, so the slides below can only finish if
    // they run in real time.
    Clock::HoldScale("pause", 0);
    int completed = 0;
    element.Show([&completed] { ++completed; });
    EXPECT_FALSE(object.Get<Panel>()->isTouchable);
    Wait(0.6);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(object.Position(), (Vec2{5, 0}));
    EXPECT_TRUE(object.Get<Panel>()->isTouchable);

    // Each completion adds a different power of ten, so the sum tells which ones ran: 1 after the
    // first show, still 1 after the reversed hide, then 1 + 100 = 101.
    element.Hide([&completed] { completed += 10; });
    Wait(0.2);
    element.Show();
    Wait(0.6);
    EXPECT_EQ(completed, 1) << "a hide that is turned round never reports";
    EXPECT_EQ(object.Position(), (Vec2{5, 0}));
    element.Hide([&completed] { completed += 100; });
    Wait(0.6);
    EXPECT_EQ(completed, 101);
    EXPECT_FALSE(object.IsActive());
    Clock::ReleaseScale("pause");
}

struct Shelf : ListBase {
    int count = 0;
    std::vector<Object*> made;

    bool HasItems() const override { return count > 0; }
    int GetVerticalSpacePerItem() const override { return 50; }
    void CreateItems() override {
        // Keeps every row it makes, so that a test can look up where PlaceItem has put it.
        for (int row = 0; row < count; ++row) PlaceItem(*made.emplace_back(&Object::Create("row")), row);
    }
    void Use(Object& items, Object& note) {
        itemsAnchor = items;
        listEmptyLabel = note;
    }
};

TEST_F(ScreenProtocol, ListsStackTheirRowsOrSayThatThereAreNone) {
    Object& list = Object::CreateInactive("list");
    Object& note = Object::Create("note", &list);
    Shelf& shelf = list.Add<Shelf>();
    shelf.Use(Object::Create("items", &list), note);
    list.SetActive(true);
    EXPECT_TRUE(note.IsActive());
    list.SetActive(false);
    shelf.count = 3;
    // The list looks at its items when it is activated, so a changed count takes effect only after
    // it is switched off and on.
    list.SetActive(true);
    EXPECT_FALSE(note.IsActive());
    // Row 2 at 50 per row lies 2 * 50 = 100 below the anchor.
    EXPECT_EQ(shelf.made[2]->Position(), Vec2(0, -100));
}

}  // namespace
