/*
 * Pins the points for each way of clearing tiles and for letters, and keeps the score that is
 * added apart from the number that is announced.
 */
#include "board/ScoreTable.h"

#include <gtest/gtest.h>

#include "levels/Letters.h"

TEST(ScoreTable, ScoresTilesAndAnnouncesThem) {
    struct Case {
        StatType statType;
        int tiles;
        int points;
        int announced;
    };
    // GetScore is per tile, so four tiles of Match4 give 4 * 200 = 800 while 200 is announced.
    // Stream and DoubleGemCombo announce the total instead: 8 * 60 = 480 and 3 * 60 = 180.
    const Case cases[] = {
        {StatType::Match4, 4, 800, 200},    {StatType::Match5, 5, 2500, 500},
        {StatType::Stream, 8, 480, 480},    {StatType::Bomb, 9, 4860, 540},
        {StatType::Blocker, 1, 0, 0},       {StatType::DoubleBombCombo, 3, 180, 60},
        {StatType::MoveBonus, 1, 250, 250}, {StatType::DoubleGemCombo, 3, 180, 180},
    };
    const Letters& english = Letters::Of("English");
    for (const Case& expected : cases) {
        SCOPED_TRACE(static_cast<int>(expected.statType));
        EXPECT_EQ(expected.tiles * ScoreTable::GetScore(expected.statType, english), expected.points);
        EXPECT_EQ(ScoreTable::GetStatTypeScore(expected.statType, expected.tiles, english), expected.announced);
    }
}

TEST(ScoreTable, LettersScoreTheirPointsInTheLanguage) {
    const StatType firstSymbol = GetStatTypeForLetter('!');
    EXPECT_EQ(ScoreTable::GetScore(GetStatTypeForLetter('b'), Letters::Of("English")), 600);
    EXPECT_EQ(ScoreTable::GetStatTypeScore(GetStatTypeForLetter('b'), 1, Letters::Of("English")), 3);
    EXPECT_EQ(ScoreTable::GetScore(firstSymbol, Letters::Of("German")), 1200);
    // A letter the language lacks has -1 points, yet it must score 0 and not -1 * 200. In German
    // the same sign is worth 1200.
    EXPECT_EQ(ScoreTable::GetScore(firstSymbol, Letters::Of("English")), 0);
    EXPECT_EQ(ScoreTable::GetScoreForLetter(firstSymbol, Letters::Of("English")), -1);
    EXPECT_EQ(ScoreTable::GetScoreForWord("Quiz", Letters::Of("English")), 22 * 200);
}
