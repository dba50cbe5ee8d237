// The whole game from its first scene on, as the messages tell it.
#include <gmock/gmock.h>

#include <set>

#include "core/prefs/QXPrefs.h"
#include "engine/animation/Animation.h"
#include "engine/base/Log.h"
#include "engine/run/Scenes.h"
#include "player/stats/StatsManager.h"
#include "tests/app/MessageLog.h"
#include "tests/core/DrivenWorld.h"

namespace {

using testing::ElementsAre;

// Each test needs a known past: the saved values are deleted before and after it, so neither an
// earlier test nor this one leaves progress behind. The animation step is added by hand and taken
// away at the end.
class FirstScreensTest : public DrivenWorld {
  protected:
    FirstScreensTest() {
        QXPrefs::DeleteAll();
        OnFrame(FramePhase::Animate, Animation::StepAll);
    }
    ~FirstScreensTest() override {
        ClearFrameSteps();
        QXPrefs::DeleteAll();
    }

    // The named messages in the order in which they came.
    std::vector<std::string> Play(double seconds, const std::set<std::string>& wanted) {
        // Listens before the scene is loaded, or the first messages would be missed.
        MessageLog messages;
        Scenes::Load("SplashScene");
        // Thirty frames to a second: 40 seconds are 1200 frames, 8 seconds are 240.
        Frames(static_cast<int>(seconds * 30), 1.0 / 30);
        std::vector<std::string> heard = messages.Take();
        std::erase_if(heard, [&](const std::string& name) { return !wanted.contains(name); });
        return heard;
    }
};

TEST_F(FirstScreensTest, ANewPlayerHearsTheStoryAndPlays) {
    const Log::Capture quiet;
    // "MapLoaded" is asked for but not expected: as unlisted names are dropped, this proves that a
    // new player goes into the first level without seeing the map.
    EXPECT_THAT(Play(40, {"MenuStarted", "UI_SelectedMapNode", "PlayLevelButtonClicked", "PrePoolingReady",
                          "StoryBoardFinished", "LaunchLevel", "GameStart", "PlayerStartedPlaying", "MapLoaded"}),
                ElementsAre("MenuStarted", "UI_SelectedMapNode", "PlayLevelButtonClicked", "PrePoolingReady",
                            "StoryBoardFinished", "LaunchLevel", "GameStart", "PlayerStartedPlaying"));
}

TEST_F(FirstScreensTest, LaterRunsOpenOnTheMap) {
    const Log::Capture quiet;
    Object::Create("stats").Add<StatsManager>();
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 3);
    // Takes away the StatsManager that heard of the three levels, so that the game starts with
    // nothing but what was saved.
    World::Clear();
    // Neither "UI_SelectedMapNode" nor "LaunchLevel" may come: with levels completed, no level
    // starts by itself.
    EXPECT_THAT(Play(8, {"MenuStarted", "UI_SelectedMapNode", "PrePoolingReady", "GameInitialised", "MapLoaded",
                         "ShowInfoBar", "LaunchLevel"}),
                ElementsAre("MenuStarted", "MapLoaded", "ShowInfoBar", "PrePoolingReady", "GameInitialised"));
}

}  // namespace
