/*
 * Plays storyboards from their templates, lets them run out or skips them, and checks how they
 * end. An ending can show in three places: the StoryBoardFinished notification, the analytics
 * events and the exit to the map. The fixture listens to all three before it activates its story,
 * so nothing from the start is missed. Progress, ports and listeners are shared beyond a test,
 * which is why the destructor puts them back.
 */
#include "play/story/StoryBoard.h"

#include <gmock/gmock.h>

#include "core/messages/NotificationCenter.h"
#include "engine/animation/Animation.h"
#include "engine/object/Template.h"
#include "levels/MapProgress.h"
#include "play/features/LevelMapManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ScreenFlowPort.h"
#include "tests/core/DrivenWorld.h"
#include "ui/screens/SceneFader.h"
#include "ui/text/Localization.h"

namespace {

using testing::ElementsAre;

// Frames last 0.1 s.
class StoryBoardTest : public DrivenWorld {
  protected:
    StoryBoardTest() {
        // The story is driven by frames, so animations have to be stepped in each of them.
        OnFrame(FramePhase::Animate, Animation::StepAll);
        MapProgress().ResetForNewPlayer();
        Port<AnalyticsPort>::Register(&reports);
        Port<ScreenFlowPort>::Register(&flow);
        NotificationCenter::AddListener({this, &StoryBoardTest::OnFinished}, NotificationType::StoryBoardFinished);
        Object& cover = Object::Create("fader");
        cover.Add<Sprite>();
        cover.Add<SceneFader>();
        levels = &Object::Create("levels").Add<LevelMapManager>();
        story = Template::Make("story/StoryBoardTribe1");
        story->SetActive(true);
        text = story->FindChild("page/text")->Get<Label>();
    }
    ~StoryBoardTest() override {
        ClearFrameSteps();
        NotificationCenter::RemoveReceiver(this);
        Port<AnalyticsPort>::Register(nullptr);
        Port<ScreenFlowPort>::Register(nullptr);
        MapProgress().ResetForNewPlayer();
    }

    void OnFinished() { ++finished; }

    struct Reports : AnalyticsPort {
        std::vector<std::string> sent;
        void SendEvent(std::string_view name, const AnalyticsProperties&, const EconomyChange&) override {
            sent.emplace_back(name);
        }
    } reports;
    struct Flow : ScreenFlowPort {
        int exits = 0;
        void OnExitToMapClickedMsg() override { ++exits; }
    } flow;
    int finished = 0;
    LevelMapManager* levels = nullptr;
    // A handle turns empty once its object is destroyed, so the tests can ask whether the story is
    // gone without touching a dead object.
    Handle<Object> story;
    Handle<Label> text;
};

TEST_F(StoryBoardTest, TellsItsPagesAndEndsByItself) {
    std::vector<std::string> pages;
    // Runs for 20 seconds at most and stops when the story has removed itself. A page stands for
    // many frames, so its text is noted only where it differs from the last one noted.
    for (int frame = 0; frame < 200 && story; ++frame) {
        Frames(1);
        if (text && !text->text.empty() && (pages.empty() || pages.back() != text->text)) pages.push_back(text->text);
    }
    EXPECT_THAT(pages,
                ElementsAre(Localization::Get("storyboard.text0", true), Localization::Get("storyboard.text1", true),
                            Localization::Get("storyboard.text2", true)));
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(StoryBoard::storyBoardInProgress);
    EXPECT_THAT(reports.sent, ElementsAre("Viewed All Intro"));
}

TEST_F(StoryBoardTest, EndsOnceWhereItIsSkippedAtItsVeryEnd) {
    // At 13.5 seconds the last page counts as viewed but the story is still there. Two taps must
    // then give one skip event and one ending, not two.
    Frames(135);
    for (int tap = 0; tap < 2; ++tap) story->Send("OnSkipButtonActionMsg");
    Frames(20);
    EXPECT_FALSE(story);
    EXPECT_EQ(finished, 1);
    EXPECT_THAT(reports.sent, ElementsAre("Viewed All Intro", "Skipped Intro"));
}

// With levels unlocked, a skip asks for the map and posts no ending. With calledFromMap set it is
// the other way round: the ending is posted and the exits stay at 1.
TEST_F(StoryBoardTest, LeadsBackToTheMapUnlessTheLevelWasChosenThere) {
    MapProgress().UnlockUpTo(3);
    story->Send("OnSkipButtonActionMsg");
    Frames(10);
    EXPECT_EQ(finished, 0);
    EXPECT_EQ(flow.exits, 1);

    levels->calledFromMap = true;
    Object* again = Template::Make("story/StoryBoardTribe2");
    again->SetActive(true);
    again->Send("OnSkipButtonActionMsg");
    Frames(10);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(flow.exits, 1);
}

TEST_F(StoryBoardTest, TimeRunsAsBeforeWhenItIsGone) {
    Object* fast = Template::Make("story/StoryBoardTribe1");
    // Set before activation, since the story applies its scale to the clock when it becomes active
    // and gives it back when it is switched off.
    fast->Get<StoryBoard>()->timeScale = 2;
    fast->SetActive(true);
    EXPECT_EQ(Clock::Scale(), 2);
    fast->SetActive(false);
    EXPECT_EQ(Clock::Scale(), 1);
}

}  // namespace
