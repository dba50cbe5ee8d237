#include <gtest/gtest.h>

#include "levels/LevelTemplate.h"
#include "tests/board/TestLevel.h"

namespace {

constexpr std::string_view board = R"(
    RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG)";

struct Played {
    std::string boards;
    bool won = false;
    int score = 0;
};

// Takes the first hint each turn.
Played PlayByHints(const LevelTemplate& level) {
    WordsOf words;
    TilePuzzleController running({.level = &level, .words = &words});
    Played played;
    running.StartGame();
    running.StartPlaying();
    Settle(running);
    while (const auto hint = running.GetHint()) {
        if (running.Result()) break;
        running.Swap(hint->holder, hint->direction);
        Settle(running);
        played.boards += Draw(running) + '\n';
    }
    EXPECT_TRUE(running.Result());
    if (running.Result()) played.won = running.Result()->won;
    played.score = running.Score();
    return played;
}

}  // namespace

TEST(WholeLevels, EndAndRepeatThemselves) {
    for (int bronze : {5'000, 10'000'000}) {
        for (int seed = 1; seed <= 8; ++seed) {
            SCOPED_TRACE(seed);
            LevelTemplate level = DrawLevel(board);
            level.seed = seed;
            level.bronzeThreshold = bronze;
            level.isPrefilled = seed % 2 == 0;
            const Played first = PlayByHints(level), second = PlayByHints(level);
            EXPECT_EQ(first.boards, second.boards);
            EXPECT_EQ(first.score, second.score);
            EXPECT_EQ(first.won, bronze == 5'000);
        }
    }
}
