/*
 * Lays out short texts with one bold font and compares the number of letters on each line, the
 * font size chosen and the way tags are read. Arranged turns a TextStyle into a finished
 * TextLayout, and LettersPerLine reduces such a layout to counts that are easy to compare. The
 * cases about single tags call ReadTags without any layout.
 */
#include <gtest/gtest.h>

#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "engine/text/TextTags.h"

namespace {

constexpr std::string_view fontName = "BalooBhaijaan2-Bold";

TextLayout Arranged(TextStyle style) {
    // Replaces the font that came with the style, which is why the cases can leave it empty.
    style.font = fontName;
    TextLayout layout;
    layout.Arrange(style);
    return layout;
}

// The letters of each line as they stand from left to right.
std::vector<int> LettersPerLine(const TextLayout& layout) {
    // A new line is recognised by a baseline lower than that of the letter before, so this relies
    // on the layout giving its letters line by line from the top. Infinity makes the first letter
    // open the first line, and an empty layout gives an empty list.
    std::vector<int> counts;
    float baseline = INFINITY;
    for (const PlacedLetter& letter : layout.letters) {
        if (letter.place.y < baseline) counts.push_back(0);
        baseline = letter.place.y;
        ++counts.back();
    }
    return counts;
}

TEST(Texts, LinesBreakAtSpacesWithinTheBox) {
    const TextLayout layout = Arranged({.text = "one three sevens", .font = {}, .size = 10, .box = {60, 0}});
    // Spaces are no placed letters: "one three" counts 3 + 5 = 8, and "sevens" counts 6.
    EXPECT_EQ(LettersPerLine(layout), (std::vector{8, 6}));
    EXPECT_LE(layout.size.x, 60);
    EXPECT_EQ(Arranged({.text = "one three sevens", .font = {}, .size = 10, .box = {60, 0}, .wraps = false}).lineCount,
              1);
}

// In display order the first word of an Arabic text stands last.
TEST(Texts, ArabicIsBrokenFromItsRightEnd) {
    const std::string word = "\uFEEB\uFEAE\uFED3";
    TextStyle style{.text = "1 " + word + " " + word + " 22", .font = {}, .size = 10, .box = {50, 0}};
    style.align = TextAlign::Right;
    // The right end is filled first: 3 + 3 + 2 = 8 letters stand on the first line, and the 1 from
    // the left end drops to the second.
    EXPECT_EQ(LettersPerLine(Arranged(style)), (std::vector{8, 1})) << "the lonely 1 is the end of the text";
}

TEST(Texts, CentredLinesAreAboutEquallyLong) {
    TextStyle style{.text = "four more words end", .font = {}, .size = 10, .box = {80, 0}};
    // The words have 4, 4, 5 and 3 letters. Balanced lines hold 4 + 4 and 5 + 3, whereas filling
    // the first line as far as it goes gives 4 + 4 + 5 = 13 and leaves 3.
    EXPECT_EQ(LettersPerLine(Arranged(style)), (std::vector{8, 8}));
    style.align = TextAlign::Left;
    EXPECT_EQ(LettersPerLine(Arranged(style)), (std::vector{13, 3}));
}

TEST(Texts, TheSizeShrinksUntilTheTextFitsButNotBelowItsLimit) {
    const auto sizeFor = [](Vec2 box) {
        return Arranged({.text = "fits in here", .font = {}, .size = 40, .minSize = 12, .box = box}).usedSize;
    };
    EXPECT_EQ(sizeFor({1000, 100}), 40);
    // The lower limit wins over the box: the size stays at 12 even where the text is still too big
    // for it.
    EXPECT_EQ(sizeFor({10, 10}), 12);
    const float between = sizeFor({100, 60});
    EXPECT_GT(between, 12);
    EXPECT_LT(between, 40);
}

TEST(Texts, TagsChangeTheLettersBetweenThem) {
    std::vector<StyledLetter> letters;
    ReadTags("a<color=#ff0000>b</color><alpha=#00>c</alpha><size=20>d</size><size=50%><b>e</b></size><f>", 40, letters);
    // The letters a to e are five, and the three characters of "<f>" make eight.
    ASSERT_EQ(letters.size(), 8u) << "an unknown tag is text";
    EXPECT_TRUE(letters[1].hasOwnColor);
    EXPECT_EQ(letters[1].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(letters[2].color.a, 0);
    // The scale is relative to the base size of 40, so 20 and 50% both come to 0.5.
    EXPECT_EQ(letters[3].scale, 0.5f);
    EXPECT_EQ(letters[4].scale, 0.5f);
    EXPECT_TRUE(letters[4].isBold);
    // A closing tag ends its effect, and a changed alpha alone does not count as an own colour.
    EXPECT_FALSE(letters[0].hasOwnColor || letters[2].hasOwnColor || letters[3].isBold || letters[5].isBold);
}

TEST(Texts, BrokenTagsAreText) {
    for (const std::string_view text :
         {"<", "<color=#12>", "<color=red>", "<size=-3>", "<size=>", "<alpha=#1>", "a<b"}) {
        std::vector<StyledLetter> letters;
        ReadTags(text, 40, letters);
        EXPECT_EQ(letters.size(), text.size()) << text;
    }
}

TEST(Texts, WhatPeopleWriteHasNoTags) {
    TextStyle style{.text = "<b>I <3 U</b>", .font = {}};
    // With tags read, I, <, 3 and U remain. Without them the 3 + 4 characters of the two tags are
    // letters too, which makes 11.
    EXPECT_EQ(Arranged(style).letters.size(), 4u);
    style.hasTags = false;
    EXPECT_EQ(Arranged(style).letters.size(), 11u);
}

TEST(Texts, EveryJoinedArabicFormHasALetter) {
    const Font& font = Font::Find(fontName);
    // The cast makes a failure print the code of the missing form as a number.
    for (char32_t form = 0xFE80; form <= 0xFEFC; ++form) EXPECT_TRUE(font.Has(form)) << static_cast<unsigned>(form);
}

}  // namespace
