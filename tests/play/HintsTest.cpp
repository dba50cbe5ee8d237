/*
 * Checks when a level explains itself by a hint dialog and when it keeps quiet. Begin launches a
 * level from the map, Swap reports moves as notifications, and Shown and Close deal with the
 * dialog that may follow. A hint also stops the clock, so the tests read Clock::Scale to see
 * whether the game waits.
 */
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/hints/HintDialogsManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/lessons/TutorialManager.h"
#include "player/stats/StatsManager.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/SceneFader.h"

using enum NotificationType;
using enum UILevelHintDialog::LevelHintType;
using SRResources::CanvasScreens::GUI_LevelHintDialog;

class LevelHints : public PlayerTest {
  protected:
    LevelHints() {
        Object::Create("stats").Add<StatsManager>();
        Object::Create("launcher").Add<LevelLauncher>();
        Object::Create("hints").Add<HintDialogsManager>();
        Template::Make("play/Level")->SetActive(true);
    }

    // Node 40 is a gate, which shifts the numbering: level 3 is node 2, but level 66 is node 66.
    void Begin(int levelNumber) {
        NotificationCenter::Post(UI_SelectedMapNode, levelNumber > 40 ? levelNumber : levelNumber - 1);
        NotificationCenter::Post(LaunchLevel);
        Frames(15);
    }
    void Swap(std::initializer_list<bool> successes) {
        for (const bool isSuccess : successes)
            NotificationCenter::Post(isSuccess ? SuccessfulTileSwap : FailedTileSwap);
    }
    // Asks first whether the screen is open, since ShowGUI alone could open it and make every hint
    // seem shown.
    static UILevelHintDialog* Shown() {
        if (!GUIManager::IsScreenOpen(GUI_LevelHintDialog)) return nullptr;
        return GUIManager::ShowGUI<UILevelHintDialog>(GUI_LevelHintDialog);
    }
    // Clicks once and gives the dialog time to leave, so it suits the last page of a hint. The
    // ASSERT ends this method only; the calling test runs on.
    void Close() {
        Shown()->onClickNext();
        Frames(15);
        ASSERT_FALSE(Shown());
    }
};

TEST_F(LevelHints, TwoFailedSwapsInARowHelpABeginnerOnce) {
    Begin(1);
    // The success in the middle starts the count anew, so one failure stands at the end and the
    // next one makes two.
    Swap({false, true, false});
    EXPECT_FALSE(Shown());
    Swap({false});
    ASSERT_TRUE(Shown());
    EXPECT_EQ(Shown()->Type(), Match3);
    EXPECT_EQ(Clock::Scale(), 0);
    Close();
    EXPECT_EQ(Clock::Scale(), 1);
    // Three more failures in a row bring nothing, because this hint has been shown.
    Swap({false, false, false});
    EXPECT_FALSE(Shown());
}

TEST_F(LevelHints, WhoHasPlayedTheThirdLevelIsNoBeginner) {
    // Beginning level 3 is enough; it need not be won.
    Begin(3);
    Begin(1);
    Swap({false, false});
    EXPECT_FALSE(Shown());
}

TEST_F(LevelHints, SomeLevelsExplainThemselvesOnce) {
    Begin(66);
    ASSERT_TRUE(Shown());
    EXPECT_EQ(Shown()->Type(), Level66);
    // The first click turns to a second page in the same dialog, and Close then leaves from there.
    Shown()->onClickNext();
    EXPECT_EQ(Shown()->Type(), Level66_2);
    Close();
    Begin(66);
    EXPECT_FALSE(Shown());
    Begin(82);
    ASSERT_TRUE(Shown());
    EXPECT_EQ(Shown()->Type(), Level82);
}

TEST_F(LevelHints, TheTimeOfLettersIsExplainedUntilSomebodyHasSeenIt) {
    const auto isSeen = [] { return QXPrefs::GetInt(TutorialManager::letterTimeSeenKey) == 1; };
    Begin(83);  // left before there was a letter
    EXPECT_FALSE(isSeen());
    // The first visit left no mark, so the lesson is still due. Here the score changes, and the
    // lesson counts as seen after the frames that follow.
    Begin(83);
    NotificationCenter::Post(UpdatedScore, 100);
    Frames(30);
    EXPECT_TRUE(isSeen());
    EXPECT_EQ(Clock::Scale(), 0) << "the letters wait";
}

// The clouds that close over it would wait for an answer behind them.
TEST_F(LevelHints, NothingIsExplainedInALevelThatIsGivenUp) {
    Object& clouds = *Template::Make("parts/SceneFader");
    clouds.SetActive(true);
    Begin(1);
    clouds.Get<SceneFader>()->FadeToBlack();
    // The same two failures open the hint in a level that isn't being left.
    Swap({false, false});
    EXPECT_FALSE(Shown());
    Begin(83);
    NotificationCenter::Post(UpdatedScore, 100);
    Frames(30);
    EXPECT_EQ(Clock::Scale(), 1);
}
