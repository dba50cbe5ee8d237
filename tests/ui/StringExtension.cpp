/*
 * Checks how texts are prepared for display: ArabicFix joins Arabic letters and puts each line in
 * drawing order, Reverse turns a text round, and ToUpper makes capitals. Inputs stand in reading
 * order and the expected results of ArabicFix in display order, so the letter read first is found
 * last.
 */
#include "ui/text/StringExtension.h"

#include <gtest/gtest.h>

using StringExtension::ArabicFix;
using StringExtension::Reverse;

namespace {

// Joined forms are written as code points: an editor would turn them round.
TEST(ArabicFix, JoinsLettersAndPutsLinesInDisplayOrder) {
    const struct {
        const char* what;
        std::string text;
        std::string shown;
    } cases[] = {
        {"initial, medial, final", "سمك", "\uFEDA\uFEE4\uFEB3"},
        {"a letter that ends the join", "باب", "\uFE8F\uFE8E\uFE91"},
        {"lam and alef are one sign", "سلام", "\uFEE1\uFEFC\uFEB3"},
        {"vowel marks are left out", "بَب", "\uFE90\uFE91"},
        {"lines keep their order", "سمك\nOK\nباب", "\uFEDA\uFEE4\uFEB3\nOK\n\uFE8F\uFE8E\uFE91"},
        {"Latin runs keep theirs, with single spaces", "باب 5 10 AB", "5 10 AB \uFE8F\uFE8E\uFE91"},
        {"numbers keep their signs", "باب 1,250 3/15 1:02:05 +5 50% $5",
         "1,250 3/15 1:02:05 +5 50% $5 \uFE8F\uFE8E\uFE91"},
        {"addresses and codes stay whole", "باب me@a.com 0b-a8", "me@a.com 0b-a8 \uFE8F\uFE8E\uFE91"},
        {"brackets turn", "(باب)", "(\uFE8F\uFE8E\uFE91)"},
        {"placeholders stay whole", "باب {0}!", "!{0} \uFE8F\uFE8E\uFE91"},
        {"tags still open before their text", "باب <b>سمك</b>", "<b>\uFEDA\uFEE4\uFEB3</b> \uFE8F\uFE8E\uFE91"},
        {"a tag does not part letters", "س<b>م</b>ك", "\uFEDA<b>\uFEE4</b>\uFEB3"},
        {"an open angle is a character", "باب < 5", "5 > \uFE8F\uFE8E\uFE91"},
    };
    for (const auto& c : cases) EXPECT_EQ(ArabicFix(c.text), c.shown) << c.what;
}

TEST(ArabicFix, LeavesLinesWithoutArabicLettersAlone) {
    // Brackets, tags, placeholders and numbers are moved only on lines that hold Arabic letters;
    // these come back unchanged.
    for (const char* text : {"", "Level 12", "(a) {0}: <b>x</b> 50%!", "Ça va? Größe"})
        EXPECT_EQ(ArabicFix(text), text);
}

TEST(ArabicFix, ReverseGivesBackTheReadingOrder) {
    EXPECT_EQ(Reverse(""), "");
    // Reverse works on characters and not on bytes, as each of these takes three bytes in UTF-8.
    // The letters keep their joined forms, so the result isn't the input of ArabicFix.
    EXPECT_EQ(Reverse(ArabicFix("سمك")), "\uFEB3\uFEE4\uFEDA");
}

TEST(ToUpper, LeavesArabicAndTagsAsTheyAre) {
    // The sharp s becomes one capital letter and not SS, ÿ stays small, and the b inside a tag is
    // left alone while the text between the tags changes.
    const std::pair<const char*, const char*> cases[] = {
        {"Größe für <b>alle</b>", "GRÖẞE FÜR <b>ALLE</b>"}, {"cœur à ÿ 3", "CŒUR À ÿ 3"}, {"عذراً", "عذراً"}};
    for (const auto& [text, upper] : cases) EXPECT_EQ(StringExtension::ToUpper(text), upper);
}

}  // namespace
