/*
 * Checks how a score becomes a share of the bar: 250 of 1000 fills a quarter, and scores past the
 * last star stay at 1.
 */
#include "play/hud/ScoreProgressBar.h"

#include <gtest/gtest.h>

#include <array>

TEST(ScoreBar, KeepsItsStarsApart) {
    const std::array even{100, 500, 1000}, close{100, 900, 1000}, equal{0, 1000, 1000};
    const auto share = ScoreProgressBar::ShareOf;
    EXPECT_FLOAT_EQ(share(250, even), 0.25f);
    EXPECT_FLOAT_EQ(share(5000, even), 1);
    // Plain division would give 0.9; the star is moved down to leave room before the last, while
    // the share must still rise with every ten points.
    EXPECT_LT(share(900, close), 0.82f);
    for (int score = 0; score < 1000; score += 10) EXPECT_LT(share(score, close), share(score + 10, close)) << score;
    EXPECT_FLOAT_EQ(share(1000, equal), 1);
    // Empty braces make all three stars 0, which must give 0 and no division by zero.
    EXPECT_FLOAT_EQ(share(10, {}), 0);
}
