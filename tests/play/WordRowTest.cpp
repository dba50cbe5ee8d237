#include "play/word/WordInProgressManager.h"

#include <ranges>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "levels/LevelsManager.h"
#include "play/board/LevelView.h"
#include "play/word/LetterRushFeedback.h"
#include "ports/LetterEventsPort.h"
#include "ports/Port.h"
#include "tests/core/DrivenWorld.h"
#include "ui/text/Localization.h"

namespace {

struct RunningRush : LetterRushPort {
    bool CountsThisLevel() const override { return true; }
};

class WordRowTest : public DrivenWorld {
  protected:
    WordRowTest() {
        Template::Make("play/Level")->SetActive(true);
        Object* word = Template::Make("play/hudWord");
        word->SetActive(true);
        row = word->GetInChildren<WordInProgressManager>();
        LevelTemplate level = LevelsManager::Instance().GetLevel(0);
        level.isPrefilled = false;  // the opening fill makes letters
        LevelView::Current()->Launch({.level = &level, .language = "English"});
        while (!LevelView::Current()->Level()->player.IsAwaited()) Frames(1);
    }
    ~WordRowTest() override { Port<LetterRushPort>::Register(nullptr); }

    void Select(std::size_t count) const {
        const auto letters = LevelView::Current()->Level()->grid.FindSelectableLetters();
        ASSERT_GE(letters.size(), count);
        for (Tile* tile : letters | std::views::take(count))
            NotificationCenter::Post(NotificationType::LetterSelected, tile);
        Frames(10);
    }
    std::vector<LetterTileInProgress*> Shown() const { return row->Host().GetAllInChildren<LetterTileInProgress>(); }

    WordInProgressManager* row = nullptr;
};

TEST_F(WordRowTest, ATapTakesALetterBackAndTheOthersMoveUp) {
    Select(4);
    Shown()[1]->OnClick();
    Frames(10);
    ASSERT_EQ(Shown().size(), 3u);
    for (int i = 0; i < 3; ++i) {
        const LetterTileInProgress& letter = *Shown()[static_cast<std::size_t>(i)];
        EXPECT_EQ(letter.letterIndex, i);
        EXPECT_NEAR(letter.Host().Position().x, WordInProgressManager::PlaceOf(i, 3, Localization::ReadsFromTheRight()),
                    0.1f);
    }
}

TEST_F(WordRowTest, ALongWordFitsBetweenItsButtons) {
    Select(12);
    const float width = WordInProgressManager::LETTER_OFFSET * 12 * row->Host().Scale().x;
    EXPECT_LE(width, row->maxWidth);
    EXPECT_GT(width, row->maxWidth * 0.98f);
}

TEST_F(WordRowTest, AnAcceptedWordFliesHomeAndCountsForTheRush) {
    RunningRush rush;
    Port<LetterRushPort>::Register(&rush);
    Select(3);
    NotificationCenter::Post(NotificationType::PreWordMatched, std::string_view("abc"));
    EXPECT_EQ(row->CurrentWordLength(), 0);
    const auto* feedback = row->Host().GetInChildren<LetterRushFeedback>();
    ASSERT_TRUE(feedback);
    EXPECT_EQ(feedback->label->text, "+3");
    Frames(30);
    EXPECT_TRUE(Shown().empty());
    EXPECT_FALSE(row->Host().GetInChildren<LetterRushFeedback>());
}

}  // namespace

TEST(WordRow, IsCentredAndStartsWhereItsLanguageStartsToRead) {
    using Row = WordInProgressManager;
    EXPECT_FLOAT_EQ(Row::PlaceOf(0, 3, true), Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(2, 3, true), -Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(0, 4, false), -1.5f * Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(3, 4, false), 1.5f * Row::LETTER_OFFSET);
}
