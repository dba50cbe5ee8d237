/*
 * Plays every lesson in every supported language, first as written and then with a player who
 * touches everything. WrittenGame carries out a lesson's steps and calls back between them; the
 * first test uses that call to compare the board with the outcome of the step before, the second
 * to let CuriousPlayer fumble. TaughtLevel supplies both with the level file joined to its lesson.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <random>
#include <stdexcept>

#include "board/BuiltInWords.h"
#include "board/TileSelection.h"
#include "board/WrittenGame.h"
#include "core/messages/NotificationType.h"
#include "levels/Lessons.h"
#include "levels/LevelFile.h"
#include "tests/board/TestLevel.h"

namespace {

using Action = TutorialStep::ActionType;

LevelTemplate TaughtLevel(int levelIndex, std::string_view language) {
    // Level files count from one, so index 0 is level_1.json.
    std::ifstream file(Text("assets/levels/default/level_", levelIndex + 1, ".json"), std::ios::binary);
    const auto level = LevelFile::Read(std::string(std::istreambuf_iterator<char>(file), {}), language);
    LevelTemplate taught = level.value_or(LevelTemplate());
    taught.SetUp(language);
    Lessons::AddTo(taught, levelIndex);
    return taught;
}

// "fires" is told by the step's match alone.
bool IsAsWritten(std::string_view what, const PlaceHolder& cell) {
    const TileMode mode = cell.tile ? cell.tile->tileMode : TileMode::None;
    if (what == "stripes") return mode == TileMode::Striped;
    if (what == "bomb") return mode == TileMode::Bomb;
    if (what == "gem") return mode == TileMode::SuperBomb;
    if (what == "cage") return mode == TileMode::BringToBottom;
    if (what == "breaks") return cell.tiersLeft == 0;
    if (what == "cracks") return cell.tiersLeft == 1;
    if (what == "frees") return !cell.isChained;
    if (what == "clears") return cell.jellyTiers == 0;
    // A word not listed here counts as unmet, so a misspelt outcome shows up as a failure.
    return false;
}

void ExpectOutcome(const WrittenGame& game, const TutorialStep& step) {
    for (const auto& [what, cells] : step.outcomes) {
        for (const GridVector cell : cells) {
            EXPECT_TRUE(IsAsWritten(what, game.level.grid.GetPlaceHolder(cell))) << what << " " << cell.ToString();
        }
    }
}

// What a curious player does before he follows the hand: he taps letters, sends and takes back, taps and drags tiles.
class CuriousPlayer {
  public:
    // The seed fixes every touch, so a failing run can be repeated from the player number in its
    // trace.
    explicit CuriousPlayer(std::uint32_t seed) : random(seed) {}

    void Fumble(TilePuzzleController& level, const TutorialStep* step) {
        // Counts the calls over the whole lesson. Throwing ends a game that never gets on, and the
        // test's ASSERT_NO_THROW turns it into a failure.
        if (++steps > 100) throw std::runtime_error("there is no way on");
        if (!step || step->playsOn) return;
        TileSelection tiles(level);
        // Each touch is played to rest before the step is looked at. If one of them happened to
        // end the step, there is nothing left to fumble with here.
        for (int touch = 0; touch < 200; ++touch) {
            Touch(level, tiles);
            Settle(level);
            if (level.tutorial.CurrentStep() != step) return;
        }
        while (level.word.Remove(0)) continue;
        if (step->actionType == Action::Swipe) FollowHand(level, tiles, *step);
    }

  private:
    int Below(std::size_t count) { return static_cast<int>(random() % count); }

    static void FollowHand(const TilePuzzleController& level, TileSelection& tiles, const TutorialStep& step) {
        // One cell is a drag of 30, so a hand from {6, 7} to {5, 7} gives {-30, 0}.
        const auto way = [](int cells) { return 30 * static_cast<float>(cells); };
        tiles.Press(step.swipeFrom, {});
        tiles.Drag({way(step.swipeTo.x - step.swipeFrom.x), way(step.swipeTo.y - step.swipeFrom.y)});
        // A tile that moves makes the board busy; if the player is still awaited, the drag had no
        // effect.
        if (level.player.IsAwaited()) throw std::runtime_error("the tile stays where it is");
    }

    void Touch(TilePuzzleController& level, TileSelection& tiles) {
        // Braces evaluate from left to right, so the same seed chooses the same cell with every
        // compiler.
        const GridVector cell{Below(LevelTemplate::columns), Below(LevelTemplate::rows)};
        switch (Below(6)) {
            case 0:
                level.word.Submit();
                break;
            case 1:
                level.word.Remove(Below(4));
                break;
            case 2:
                tiles.Press(cell, {});
                if (Below(2)) tiles.Drag(Below(2) ? Vec2{30, 0} : Vec2{0, 30});
                break;
            // 3, 4 and 5 end up here, so about half of the touches try to add a letter.
            default:
                if (level.player.IsLetterSelectable(cell)) level.word.Add(*level.grid.GetTile(cell));
        }
    }

    std::minstd_rand random;
    int steps = 0;
};

class LessonsIn : public testing::TestWithParam<std::string_view> {};

}  // namespace

// Every word is one of the language, every match happens as it is drawn, and the player is free in the end.
TEST_P(LessonsIn, GoAsTheyAreWritten) {
    const std::string_view language = GetParam();
    const BuiltInWords words(".", language);
    ASSERT_GE(Lessons::All().size(), 21u);
    for (const LevelTutorial& lesson : Lessons::All()) {
        SCOPED_TRACE(Text("level ", lesson.levelIndex + 1));
        const LevelTemplate level = TaughtLevel(lesson.levelIndex, language);
        ASSERT_EQ(level.tutorial, &lesson);
        EXPECT_TRUE(WrittenGame::IsTaughtAsWritten({.level = &level, .language = language, .words = &words}));
        const TutorialStep* last = nullptr;
        int stepsDone = 0;
        // Called with the step that comes next, or null after the last, so the outcome to check is
        // that of the step remembered from the call before.
        const auto compare = [&](const WrittenGame& game, const TutorialStep* step) {
            SCOPED_TRACE(Text("step ", game.level.tutorial.CurrentStepIndex() + 1));
            if (last) ExpectOutcome(game, *last);
            last = step;
            ++stepsDone;
            if (!step) return;
            EXPECT_TRUE(game.level.progress.statistics.wordsSpelledIncorrectly.empty());
            if (step->actionType == Action::SelectLetters) {
                const std::string& word = game.level.tutorial.ExactWord();
                EXPECT_EQ(word.size(), step->highlightTiles.size());
                EXPECT_TRUE(words.IsWordValid(word)) << word;
            }
        };
        WrittenGame game({.level = &level, .language = language, .words = &words, .canAskFriends = true}, compare);
        // Plays on whatever the lesson leaves to the player. The limit of 30 turns makes a lesson
        // without an end fail below instead of hanging.
        for (int turn = 0; turn < 30 && game.level.tutorial.IsRunning() && !game.Result(); ++turn) {
            const auto hint = game.level.matcher.GetHint();
            std::string letters;
            for (const Tile* tile : game.level.grid.FindSelectableLetters()) letters += tile->letter;
            const std::string word = words.Get3LetterWordThatCanBeFormedWith(letters);
            const bool isWord = game.level.tutorial.CurrentStep()->EndsOn(NotificationType::WordMatched);
            // A step that ends on a matched word gets one if the letters allow it; otherwise the
            // hinted swap is made. The test stops when there is neither, as the game could not go
            // on.
            ASSERT_TRUE(isWord && !word.empty() ? game.Do(word)
                                                : hint && game.Do(WrittenGame::Swap(hint->holder, hint->direction)));
        }
        EXPECT_FALSE(game.level.tutorial.IsRunning());
        EXPECT_TRUE(game.level.progress.statistics.wordsSpelledIncorrectly.empty());
        EXPECT_GE(stepsDone, 1);
        for (const PlaceHolder& cell : game.level.grid.Board()) EXPECT_TRUE(!cell.tile || cell.tile->isEnabled);
    }
}

// Even where the dictionary knows none of its words.
TEST_P(LessonsIn, AlwaysHaveAWayOnAndTakeNoMoveForAWrongTouch) {
    const WordsOf noWords;
    for (const LevelTutorial& lesson : Lessons::All()) {
        const LevelTemplate level = TaughtLevel(lesson.levelIndex, GetParam());
        const LevelStart start{.level = &level, .language = GetParam(), .words = &noWords};
        // The same lesson without fumbling sets the number of moves; whatever a fumbling player
        // adds must cost none.
        const int movesNeeded = WrittenGame(start).level.progress.Moves().movesDone;
        for (std::uint32_t seed = 1; seed <= 200; ++seed) {
            SCOPED_TRACE(Text("level ", lesson.levelIndex + 1, ", player ", seed));
            CuriousPlayer player(seed);
            const auto fumble = [&player](WrittenGame& game, const TutorialStep* step) {
                player.Fumble(game.level, step);
            };
            ASSERT_NO_THROW(EXPECT_EQ(WrittenGame(start, fumble).level.progress.Moves().movesDone, movesNeeded));
        }
    }
}

// GoogleTest takes the language as the suffix of the test name, so it may hold just letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(Languages, LessonsIn, testing::ValuesIn(GameConstants::SUPPORTED_LANGUAGES),
                         [](const auto& one) { return std::string(one.param); });
