/*
 * Checks the bar that shows the player's coins: how long it stays, how high it hangs and how it
 * counts up to a new amount. The tests ask for it by notifications or change the inventory, then
 * let frames pass and read the label and the bar's state between the steps of the animation.
 */
#include "play/hud/InfoBar.h"

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Anchor.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "ui/effects/SpriteSpawner.h"

namespace {

// Frames last 0.1 s.
class InfoBarTest : public PlayerTest {
  protected:
    InfoBarTest() {
        bar = Template::Make("parts/InfoBar");
        bar->SetActive(true);
        // The bar is switched on and puts itself away within these frames, so each test begins
        // with a hidden bar.
        Frames(2);
        EXPECT_FALSE(bar->IsActive());
    }
    void Post(NotificationType type) { NotificationCenter::Post(type); }
    std::string Shown() const { return bar->FindDeep("amount")->Get<Label>()->text; }
    // Takes a difference; a negative number takes coins away.
    void Give(int coins) { inventory->AddToItem("test", VorlandexInventoryItem::coins, coins); }

    Object* bar = nullptr;
};

TEST_F(InfoBarTest, StaysUntilTheLastOneThatAskedForItHides) {
    // Requests are counted: after two shows, the first hide leaves one request open and the bar
    // stays.
    for (int i = 0; i < 2; ++i) Post(NotificationType::ShowInfoBar);
    Post(NotificationType::HideInfoBar);
    Frames(20);
    EXPECT_TRUE(bar->IsActive());
    Post(NotificationType::HideInfoBar);
    Frames(20);
    EXPECT_FALSE(bar->IsActive());
}

TEST_F(InfoBarTest, KeepsClearOfMovesAndScoreAlsoInAPause) {
    ScreenFlow flow;
    for (const auto& [state, height] : std::initializer_list<std::pair<MenuState, float>>{
             {MenuState::ViewingMap, 1}, {MenuState::Playing, 0}, {MenuState::Paused, 0}, {MenuState::GameOver, 1}}) {
        // Set before the message, as the height is read straight after it with no frame in
        // between.
        flow.state = state;
        Post(NotificationType::ShowInfoBar);
        EXPECT_EQ(bar->GetInChildren<Anchor>(Search::All)->place.y, height) << NameOf(state);
        Post(NotificationType::HideInfoBar);
    }
}

TEST_F(InfoBarTest, ComesToCountNewCoinsThatFlyThere) {
    const int before = inventory->GetItemCount(VorlandexInventoryItem::coins);
    // Brings the total to exactly 1500, so that the final text is known.
    Give(1500 - before);
    EXPECT_TRUE(bar->IsActive());
    EXPECT_EQ(Shown(), Text(before));
    Frames(10);
    EXPECT_GT(bar->GetInChildren<SpriteSpawner>()->FlyingCount(), 5);
    EXPECT_EQ(bar->Get<Panel>()->layer, Layer("GUI_Alerts")) << "a dialog that speaks of them doesn't cover it";
    // After 25 frames the number is on its way, after 40 it has arrived, and after 60 the bar is
    // gone again.
    Frames(15);
    EXPECT_NE(Shown(), Text(before));
    EXPECT_NE(Shown(), "1,500");
    Frames(15);
    EXPECT_EQ(Shown(), "1,500");
    Frames(20);
    EXPECT_FALSE(bar->IsActive());
}

TEST_F(InfoBarTest, ALaterChangeCountsOnFromWhatShows) {
    Post(NotificationType::ShowInfoBar);
    Give(300);
    Frames(25);
    const std::string onTheWay = Shown();
    // The loss comes while the gain is still being counted. The text must not jump to either total
    // but go on from the number that is showing.
    Give(-200);
    EXPECT_EQ(Shown(), onTheWay);
    Frames(22);
    EXPECT_EQ(Shown(), Text(inventory->GetItemCount(VorlandexInventoryItem::coins)));
}

}  // namespace
