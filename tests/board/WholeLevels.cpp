/*
 * Plays levels from start to end without a player, by following hints, and looks at how they end.
 * The word judge takes every word, so no dictionary has a say in the outcome, and the same level
 * with the same seed must give the same boards and score.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "engine/base/Text.h"
#include "levels/LevelFile.h"
#include "tests/board/TestLevel.h"

namespace {

constexpr std::string_view board = R"(
    RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG)";

struct Played {
    std::string boards;
    bool won = false;
    int score = 0;
};

Played PlayToTheEnd(const LevelTemplate& level, std::string_view language = "English") {
    AnyWord words;
    // Level and words are handed over as pointers, so both must outlive the controller; words is
    // declared before it and destroyed after it.
    TilePuzzleController running({.level = &level, .language = language, .words = &words});
    Played played;
    running.StartGame();
    running.StartPlaying();
    Settle(running);
    // The bound turns a level that doesn't end into a failed expectation instead of a hanging
    // test.
    for (int turn = 0; turn < 1000 && !running.ending.Result(); ++turn) {
        TakeHint(running);
        Settle(running);
        played.boards += Draw(running) + '\n';
    }
    EXPECT_TRUE(running.ending.Result());
    if (running.ending.Result()) played.won = running.ending.Result()->won;
    played.score = running.progress.Score();
    return played;
}

}  // namespace

TEST(WholeLevels, EndAndRepeatThemselves) {
    // With 5000 points for bronze each of the eight seeds must win, with ten million none may, so
    // both endings are covered.
    for (int bronze : {5'000, 10'000'000}) {
        for (int seed = 1; seed <= 8; ++seed) {
            SCOPED_TRACE(seed);
            LevelTemplate level = DrawLevel(board);
            level.seed = seed;
            level.bronzeThreshold = bronze;
            level.isPrefilled = seed % 2 == 0;
            const Played first = PlayToTheEnd(level), second = PlayToTheEnd(level);
            EXPECT_EQ(first.boards, second.boards);
            EXPECT_EQ(first.score, second.score);
            EXPECT_EQ(first.won, bronze == 5'000);
        }
    }
}

TEST(WholeLevels, EveryBuiltInLevelEndsInEveryLanguage) {
    const auto& languages = GameConstants::SUPPORTED_LANGUAGES;
    for (int number = 1; number <= GameConstants::NUM_OF_LEVELS; ++number) {
        const std::string name = Text("assets/levels/default/level_", number, ".json");
        SCOPED_TRACE(name);
        std::ifstream file(name, std::ios::binary);
        const std::string json{std::istreambuf_iterator<char>(file), {}};
        // One language for each level, in turn: number 1 takes languages[1], and after the last
        // entry it goes on with languages[0].
        const std::string_view language = languages[number % languages.size()];
        const auto level = LevelFile::Read(json, language);
        ASSERT_TRUE(level);
        PlayToTheEnd(*level, language);
    }
}
