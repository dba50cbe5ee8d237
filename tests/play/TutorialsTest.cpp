/*
 * Plays the lessons inside real levels, launched through the same notifications as in the game.
 * The fixture sets up the managers and the level view, then each test begins a level and looks at
 * TutorialManager, the stored preferences and the reported milestones. Both tests need the level
 * to be running, as the steps are read from the current LevelView.
 */
#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"
#include "levels/Lessons.h"
#include "play/board/LevelView.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialManager.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "tests/play/AwaitPlayer.h"
#include "tests/player/PlayerTest.h"

using enum NotificationType;

class Tutorials : public PlayerTest {
  protected:
    Tutorials() {
        Object& managers = Object::Create("level managers");
        managers.Add<StatsManager>();
        managers.Add<LevelLauncher>();
        managers.Add<TutorialManager>();
        Template::Make("play/Level")->SetActive(true);
        Analytics::Register(&analytics);
    }
    ~Tutorials() override { Analytics::Register(nullptr); }

    // Map nodes count from 0, so level 2 is node 1, and its preference below ends in 1 as well.
    // The launch has to be through before the start of play is posted; the frames after it give
    // the first step time to appear.
    void Begin(int levelNumber) {
        NotificationCenter::Post(UI_SelectedMapNode, levelNumber - 1);
        NotificationCenter::Post(LaunchLevel);
        AwaitPlayer();
        NotificationCenter::Post(PlayerStartedPlaying);
        Frames(30);
    }

    struct Milestones : AnalyticsPort {
        // Reads the grade without asking whether there is one, so milestones tracked here must
        // carry it.
        void TrackMilestone(const Milestone& milestone) override { grades.push_back(*milestone.grade); }
        std::vector<unsigned> grades;
    } analytics;
};

TEST_F(Tutorials, CanBeSkippedFromTheSecondPlayOn) {
    Begin(2);
    ASSERT_TRUE(TutorialManager::IsInTutorial());
    EXPECT_FALSE(TutorialManager::ShouldShowSkipButton());
    EXPECT_FALSE(TutorialManager::CanUse(VorlandexInventoryItem::joker));
    const TutorialStep& swap = *TutorialManager::CurrentStep();
    // Swap takes a cell and a direction. The difference in x with a y of 0 gives it, as this
    // step's swipe is horizontal.
    LevelView::Current()->Level()->player.Swap(swap.swipeFrom, {swap.swipeTo.x - swap.swipeFrom.x, 0});
    Frames(90);
    EXPECT_FALSE(TutorialManager::IsInTutorial()) << "the goal is shown while the player plays on";
    NotificationCenter::Post(ContinueTutorial);
    Frames(30);
    EXPECT_FALSE(TutorialManager::IsLevelWithTutorial());
    EXPECT_EQ(QXPrefs::GetInt("TutorialDoneForLevelIndex1"), 1);
    constexpr unsigned ofLevelOne = 6;
    // The first play reports three grades in a row: 6, 7 and 8. The skipped second play must add
    // none.
    EXPECT_EQ(analytics.grades, (std::vector{ofLevelOne, ofLevelOne + 1, ofLevelOne + 2}));

    Begin(2);
    EXPECT_TRUE(TutorialManager::ShouldShowSkipButton());
    analytics.grades.clear();
    TutorialManager::FinishTutorial();
    EXPECT_FALSE(TutorialManager::IsLevelWithTutorial());
    EXPECT_TRUE(TutorialManager::CanUse(VorlandexInventoryItem::joker));
    EXPECT_TRUE(analytics.grades.empty());
}

TEST_F(Tutorials, TheBubbleLeavesTheFriendsButtonInSight) {
    const Log::Capture withoutPictures;
    Object& frame = Object::Create("frame");
    frame.Add<UiFrame>();
    Object* displays = Template::Make("play/hudDisplays", &frame);
    displays->SetActive(true);
    Begin(17);
    const TutorialStep& aboutFriends = LevelView::Current()->Level()->levelTemplate.tutorial->steps.back();
    ASSERT_EQ(aboutFriends.toBePointed, "askForHelp");
    // Jumps straight to the last step instead of playing up to it. The pointer stays good because
    // the step belongs to the level's template.
    NotificationCenter::Post(ShowNextTutorialStep, &aboutFriends);
    Frames(60);
    // Brings both sprites into the space of the displays, so their areas can be compared: one 40
    // wide with its middle at 100 reaches from 80 to 120.
    const auto areaOf = [displays](const Object& object) {
        const Vec2 middle = displays->ToLocal(object.WorldPosition()), half = object.Get<Sprite>()->size * 0.5f;
        return Rect{middle - half, middle + half};
    };
    const Object* paper = displays->FindDeep("lesson")->FindDeep("paper");
    const Object* button = displays->FindDeep("askForHelp")->FindDeep("unlocked");
    // Both must be visible, or the check for overlap would say nothing about what the player sees.
    EXPECT_TRUE(paper->IsActive());
    EXPECT_TRUE(button->IsActive());
    EXPECT_FALSE(areaOf(*paper).Overlaps(areaOf(*button)));
}
