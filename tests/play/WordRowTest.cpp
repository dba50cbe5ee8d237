#include "play/word/WordInProgressManager.h"

#include <gtest/gtest.h>

#include "play/hud/ShownNumber.h"

TEST(WordRow, IsCentredAndStartsWhereItsLanguageStartsToRead) {
    using Row = WordInProgressManager;
    EXPECT_FLOAT_EQ(Row::PlaceOf(0, 3, true), Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(2, 3, true), -Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(0, 4, false), -1.5f * Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(3, 4, false), 1.5f * Row::LETTER_OFFSET);
}

TEST(ShownNumbers, AreWrittenAsTheDisplaysNeedThem) {
    EXPECT_EQ(TwoDigits(5), "05");
    EXPECT_EQ(TwoDigits(123), "123");
    EXPECT_EQ(GroupedDigits(0), "0");
    EXPECT_EQ(GroupedDigits(999), "999");
    EXPECT_EQ(GroupedDigits(1000), "1,000");
    EXPECT_EQ(GroupedDigits(1234567), "1,234,567");
    EXPECT_EQ(GroupedDigits(-123), "-123");
}
