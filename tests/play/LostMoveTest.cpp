/*
 * Checks when the dialog about invalid words explains that a wrong word has cost a move. A judge
 * that refuses whatever is spelled is handed to the level, three letters are submitted, and the
 * helper reports whether the dialog has opened about a second later. One test goes through the
 * cases in order, because the explanation is given once and the silent cases must come before it.
 */
#include <ranges>

#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/reports/UIReportInvalidWordsDialog.h"
#include "player/levels/LevelsManager.h"
#include "tests/play/AwaitPlayer.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/SceneFader.h"

namespace {

using SRResources::CanvasScreens::GUI_InvalidWordsWarningDialog;

// With this judge three letters make a wrong word whatever the board offers, so the test doesn't
// depend on a dictionary.
struct NoWord : WordJudge {
    bool IsWordValid(std::string_view) const override { return false; }
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view) const override { return {}; }
};

class LostMoveTest : public PlayerTest {
  protected:
    LostMoveTest() {
        Template::Make("play/Level")->SetActive(true);
        Template::Make("play/hudTop")->SetActive(true);
    }

    // Whether that costs a move is explained then.
    bool SpellsUnknownWord(int movesLeft, bool isEndless = false) {
        LevelTemplate nine = LevelsManager::Instance().GetLevel(8);
        nine.tutorial = nullptr;
        nine.isPrefilled = false;  // the opening fill makes letters
        LevelView::Current()->Launch({.level = &nine, .language = "English", .words = &judge, .isEndless = isEndless});
        AwaitPlayer();
        TilePuzzleController& level = *LevelView::CurrentLevel();
        // The count is reached by adding the difference: with 25 moves left and 10 wanted, -15 is
        // added. In the endless mode movesLeft is ignored.
        if (!isEndless) level.progress.AddMoves(movesLeft - level.progress.Moves().movesLeft);
        const auto letters = level.grid.FindSelectableLetters();
        for (const Tile* tile : letters | std::views::take(3)) level.word.Add(*tile);
        level.word.Submit();
        Frames(1);
        EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_InvalidWordsWarningDialog)) << "before the move has flown off";
        Frames(60);
        return GUIManager::IsScreenOpen(GUI_InvalidWordsWarningDialog);
    }

    // Its address goes to the level at launch, so it lives in the fixture and not in the helper,
    // which returns while the level goes on.
    NoWord judge;
};

// The first three calls must not use up the explanation, or the fourth would find it spent.
TEST_F(LostMoveTest, IsExplainedTheFirstTimeThatAWordCostsOne) {
    EXPECT_FALSE(SpellsUnknownWord(10, true)) << "nothing is lost in the endless mode";
    EXPECT_FALSE(SpellsUnknownWord(1)) << "that was the last one: there is more to say";
    Object& clouds = *Template::Make("parts/SceneFader");
    clouds.SetActive(true);
    Frames(1);
    clouds.Get<SceneFader>()->FadeToBlack();
    EXPECT_FALSE(SpellsUnknownWord(10)) << "the level was given up: the clouds over it must not wait";
    // The fader has to be gone before the next call, which expects the dialog.
    clouds.DestroyNow();
    EXPECT_TRUE(SpellsUnknownWord(10));
    EXPECT_EQ(Clock::Scale(), 0) << "the level waits";
    GUIManager::ShowGUI<UIInvalidWordsWarningDialog>(GUI_InvalidWordsWarningDialog)->CloseScreen();
    Frames(30);
    // Closing the dialog lets the level go on, so the scale returns from 0 to 1.
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_FALSE(SpellsUnknownWord(10)) << "once is enough";
}

}  // namespace
