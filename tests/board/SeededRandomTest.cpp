/*
 * Pins the exact numbers that a seed produces, so a change to the generator shows up here, and
 * tries the seeds and ranges at the limits.
 */
#include "board/supply/SeededRandom.h"

#include <gtest/gtest.h>

#include <array>
#include <limits>

TEST(SeededRandom, GivesTheSameNumbersForEver) {
    struct Case {
        int seed;
        std::array<int, 5> belowHundred;
    };
    // The sign of a seed makes no difference: 42 and -42 give the same row.
    const Case cases[] = {{0, {72, 81, 76, 55, 20}}, {42, {66, 14, 12, 52, 16}}, {-42, {66, 14, 12, 52, 16}}};
    for (const Case& expected : cases) {
        SeededRandom random(expected.seed);
        for (int number : expected.belowHundred) EXPECT_EQ(random.Next(100), number) << expected.seed;
    }
}

TEST(SeededRandom, TakesEverySeedAndEmptyRanges) {
    // The smallest int has no positive counterpart in int, so dropping its sign needs care.
    for (int seed : {std::numeric_limits<int>::min(), std::numeric_limits<int>::max(), 161803399}) {
        SeededRandom random(seed);
        EXPECT_EQ(random.Next(3, 3), 3);
        for (int i = 0; i < 1000; ++i) {
            const int number = random.Next(-5, 5);
            EXPECT_TRUE(number >= -5 && number < 5);
        }
    }
}
