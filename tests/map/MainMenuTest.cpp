/*
 * Drives the menu bar and the screens beside the map the way messages and clicks do, and looks at
 * the state after a counted number of frames. The constructor builds the bar under a frame of its
 * own and asks for it once, so each test starts on the map with one request open. Tests that need
 * signs or a league fill the list Features() and empty it again, because its callbacks refer to
 * their own locals.
 */
#include <gmock/gmock.h>

#include "core/messages/NotificationCenter.h"
#include "engine/draw/UiFrame.h"
#include "engine/input/Button.h"
#include "engine/input/TouchArea.h"
#include "engine/object/Template.h"
#include "map/menu/ExpandFeaturesButton.h"
#include "map/menu/MainMenuButtonSelected.h"
#include "map/menu/NewInfoBar.h"
#include "play/launch/Feature.h"
#include "player/stats/StatsManager.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

namespace {

// Frames last 0.1 s; the game has run for longer than the store stays closed.
class MainMenuTest : public PlayerTest {
  protected:
    MainMenuTest() {
        Localization::SetLanguage("English");
        stats = &Object::Create("stats").Add<StatsManager>();
        Object& frame = Object::Create("frame");
        frame.Add<UiFrame>();
        Template::Make("menu/InfoBar", &frame)->SetActive(true);
        bar = frame.GetInChildren<NewInfoBar>(Search::All);
        screens = frame.GetInChildren<NewGuiManager>(Search::All);
        // At 0.1 s a frame this is 11 s, and it has to pass before the bar is asked for.
        Frames(110);
        NotificationCenter::Post(NotificationType::ShowNewInfoBar);
    }
    // Reads through what it finds without a check, so the name must be that of an existing child.
    bool IsOn(const char* screen) const { return screens->Host().FindChild(screen)->IsActive(); }
    Object& Tab(const char* name) const { return *bar->Host().FindDeep(name); }

    ScreenFlow flow;
    StatsManager* stats = nullptr;
    NewInfoBar* bar = nullptr;
    NewGuiManager* screens = nullptr;
};

TEST_F(MainMenuTest, AButtonOfTheFooterSlidesToItsScreen) {
    // The new screen and the mark on its tab appear with the click, while currentScreen keeps the
    // old value until the slide is over. Here that takes more than 0.2 s and at most 0.7 s.
    bar->OnMenuClick("Store");
    EXPECT_TRUE(IsOn("Store"));
    EXPECT_TRUE(Tab("storeTab").Get<MainMenuButtonSelected>()->Selected());
    EXPECT_EQ(bar->currentScreen, MenuScreen::Map);

    // Another click on the way counts for nothing.
    Frames(2);
    bar->OnMenuClick("News");
    EXPECT_FALSE(IsOn("News"));
    Frames(5);
    EXPECT_EQ(bar->currentScreen, MenuScreen::Store);
    EXPECT_TRUE(IsOn("Store"));
    EXPECT_FALSE(Tab("SecondaryBar").IsActive());
    // The store lies two screen widths to the left of the map, and the map at the origin, so the
    // camera's place tells where the slide has ended.
    EXPECT_FLOAT_EQ(screens->cam->Position().x, -2 * screens->Host().GetInParents<UiFrame>()->Size().x);

    bar->ShowMap();
    Frames(7);
    EXPECT_EQ(bar->currentScreen, MenuScreen::Map);
    EXPECT_FALSE(IsOn("Store"));
    EXPECT_TRUE(Tab("SecondaryBar").IsActive());
    EXPECT_EQ(screens->cam->Position(), Vec2());
}

TEST_F(MainMenuTest, WhoeverPlaysFromAnotherScreenComesBackToTheMap) {
    bar->OnMenuClick("Store");
    Frames(7);
    NotificationCenter::Post(NotificationType::GameStart);
    Frames(15);
    NotificationCenter::Post(NotificationType::ShowNewInfoBar);
    EXPECT_EQ(bar->currentScreen, MenuScreen::Map);
    EXPECT_FALSE(IsOn("Store"));
}

TEST_F(MainMenuTest, TheLeaderboardOpensWhenItsEventHasALeague) {
    // Waits 0.7 s, enough for a slide to end, so the value returned is the screen where the click
    // has led and not the one it left.
    const auto click = [this] {
        bar->OnMenuClick("Leaderboard");
        Frames(7);
        return bar->currentScreen;
    };
    EXPECT_EQ(click(), MenuScreen::Map) << "there is no event";
    bool hasLeague = false;
    // The callback reads the local variable anew at each call, which lets the test grant the
    // league later without replacing the feature.
    Features() = {{.name = "event", .leadToLeague = [&hasLeague] { return hasLeague; }}};
    EXPECT_EQ(click(), MenuScreen::Map);
    hasLeague = true;
    EXPECT_EQ(click(), MenuScreen::Leaderboard);
    Features().clear();
}

TEST_F(MainMenuTest, TheLockFallsWhenTheJourneyOfAnAccountComes) {
    EXPECT_TRUE(Tab("leaderboardTab").FindChild("lock")->IsActive());
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 9);
    NotificationCenter::Post(NotificationType::RefreshMapNodes);
    EXPECT_FALSE(Tab("leaderboardTab").FindChild("lock")->IsActive());
}

// The urgent ones stay outside; a red dot tells of what the player hasn't seen.
TEST_F(MainMenuTest, MoreSignsThanFitWaitInATile) {
    const auto sign = [](std::string_view name, bool isToCollect = false) {
        return Feature{.name = name,
                       .sign = [isToCollect] { return MapSign{.picture = {}, .isToCollect = isToCollect}; }};
    };
    auto& column = *Tab("fills").GetInChildren<ExpandFeaturesButton>();
    const Object& tile = *column.Host().FindDeep("fillsTile");
    // Joins the names of the active children in their order, so one comparison checks both which
    // signs are shown and how they are sorted.
    const auto shown = [&column] {
        std::string names;
        for (const Object* each : column.Place().Children()) names += each->IsActive() ? each->Name() : "";
        return names;
    };
    Features() = {sign("a"), sign("b"), sign("c", true)};
    Frames(15);
    EXPECT_EQ(shown(), "abc");
    EXPECT_FALSE(tile.IsActive());

    // Three signs fit, a fourth folds them: only "c", which has something to collect, stays
    // outside, and the tile takes the others.
    Features().push_back(sign("d"));
    Frames(10);
    EXPECT_EQ(shown(), "c");
    EXPECT_TRUE(tile.FindChild("news")->IsActive());

    // The first click unfolds all four signs, the second folds them again. The player has then
    // seen them, so the tile returns without its dot.
    column.OnClick();
    Frames(10);
    EXPECT_EQ(shown(), "abcd");
    column.OnClick();
    Frames(10);
    EXPECT_EQ(shown(), "c");
    EXPECT_TRUE(tile.IsActive());
    EXPECT_FALSE(tile.FindChild("news")->IsActive());

    Features().clear();
}

TEST_F(MainMenuTest, TheSignOfAFeatureThatHasJustEndedOpensNothing) {
    bool isOn = true;
    int opened = 0;
    Features() = {{.name = "fair",
                   .sign = [&isOn] { return isOn ? std::optional(MapSign{}) : std::nullopt; },
                   .open = [&opened] { ++opened; }}};
    Frames(15);
    const Button& button = *Tab("fair").Get<Button>();
    // Both clicks come without a frame between them, so the button is still there when its feature
    // ends. The second click has to ask for the sign again, gets none and leaves the count at 1.
    button.clicked();
    isOn = false;
    button.clicked();
    EXPECT_EQ(opened, 1);
    Features().clear();
}

TEST_F(MainMenuTest, TheMapsButtonHasItsOwnWidthAndTheOthersShareTheRest) {
    Frames(1);
    const float width = screens->Host().GetInParents<UiFrame>()->Size().x;
    EXPECT_EQ(Tab("mapTab").Get<TouchArea>()->size.x, 224);
    // What the map's button leaves is split among four and cut to whole units: a width of 1080
    // would give (1080 - 224) / 4 = 214.
    EXPECT_EQ(Tab("newsTab").Get<TouchArea>()->size.x, std::trunc((width - 224) / 4));
    EXPECT_LT(Tab("storeTab").Position().x, Tab("newsTab").Position().x);
    // A language written from right to left mirrors the footer, so the store's tab changes sides
    // with that of the news.
    Localization::SetLanguage("Arabic");
    Frames(1);
    EXPECT_GT(Tab("storeTab").Position().x, Tab("newsTab").Position().x);
}

TEST_F(MainMenuTest, TheBarStaysUntilTheLastOneThatAskedForItHidesIt) {
    // The second request, after the one in the constructor. Requests are counted, so the first
    // Hide leaves one open and the bar stays; the second Hide takes it away.
    NotificationCenter::Post(NotificationType::ShowNewInfoBar);
    NotificationCenter::Post(NotificationType::HideNewInfoBar);
    Frames(15);
    EXPECT_TRUE(bar->Host().IsActive());
    NotificationCenter::Post(NotificationType::HideNewInfoBar);
    Frames(15);
    EXPECT_FALSE(bar->Host().IsActive());
}

}  // namespace
