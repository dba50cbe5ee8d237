/*
 * Checks what Letters::Of gives for a language name: the alphabet, the bag of tiles, the points
 * and the way letters are shown. A letter is kept as one byte, with signs such as ! standing in
 * beyond a to z, and the tests go from these bytes to the shown text and back. A name that is not
 * known still yields an object, but an empty one, and a line in the log.
 */
#include "levels/Letters.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Log.h"

TEST(Letters, EachLanguageHasItsAlphabetAndBag) {
    struct Case {
        const char* language;
        const char* alphabet;
        size_t tiles;
        const char* bagBegins;
    };
    const Case cases[] = {
        {"English", "abcdefghijklmnopqrstuvwxyz", 98, "eeeeeeeeeeeeaaaaaaaaa"},
        {"French", "abcdefghijklmnopqrstuvwxyz", 100, "eeeeeeeeeeeeeeeaaaaaaaaa"},
        {"Italian", "abcdefghilmnopqrstuvz", 118, "oooooooooooooooa"},
        {"German", "abcdefghijklmnopqrstuvwxyz!@#", 100, "eeeeeeeeeeeeeeen"},
        {"Spanish", "abcdefghijlmn!opqrstuvxyz", 99, "aaaaaaaaaaaae"},
        {"Portuguese", "abc!defghijlmnopqrstuvxz", 117, "aaaaaaaaaaaaaae"},
        {"Arabic", "abcdefghijklmnopqrstuvwxyz!@#$%^&", 105, "aaaaaaaaaabbbbbccccdddd"},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.language);
        const Letters& letters = Letters::Of(expected.language);
        EXPECT_EQ(letters.Alphabet(), expected.alphabet);
        EXPECT_EQ(letters.Bag().size(), expected.tiles);
        // Comparing only the beginning still pins the order of the bag, which a count of tiles
        // would not notice.
        EXPECT_TRUE(letters.Bag().starts_with(expected.bagBegins));
    }
    EXPECT_EQ(Letters::Of("Spanish").LetterAt(13), '!');
    // The Spanish alphabet has 25 letters, at 0 to 24, so 25 is the first place past its end and
    // answers with a dash.
    EXPECT_EQ(Letters::Of("Spanish").LetterAt(25), '-');
}

TEST(Letters, AreShownInTheirLanguage) {
    EXPECT_EQ(Letters::Of("German").GetCharacterToDisplay('!'), "Ä");
    EXPECT_EQ(Letters::Of("Spanish").GetCharacterToDisplay('!'), "Ñ");
    EXPECT_EQ(Letters::Of("Portuguese").GetCharacterToDisplay('!'), "Ç");
    EXPECT_EQ(Letters::Of("English").GetCharacterToDisplay('!'), "!");
    EXPECT_EQ(Letters::Of("Arabic").GetWordWithProperCharacters("ABC"), "ايل");
    EXPECT_EQ(Letters::Of("French").GetWordWithProperCharacters("mot"), "MOT");
    // English text keeps its case, while the French word above is raised to capitals.
    EXPECT_EQ(Letters::Of("English").GetWordWithProperCharacters("Word"), "Word");
    for (const char* language : {"English", "French", "Italian", "German", "Spanish", "Portuguese", "Arabic"}) {
        const Letters& letters = Letters::Of(language);
        const std::string all(letters.Alphabet());
        // French is shown in capitals, so the way back has to lower them again for the alphabet to
        // match.
        EXPECT_EQ(letters.GetWordFromProperCharacters(letters.GetWordWithProperCharacters(all)), all) << language;
    }
    // \xC3 is the first byte of a two-byte UTF-8 character whose second is missing. The whole word
    // is then refused, not cut to "mo".
    EXPECT_EQ(Letters::Of("German").GetWordFromProperCharacters("MO\xC3"), "");
}

TEST(Letters, PointsIgnoreCaseButMembershipDoesNot) {
    const Letters& english = Letters::Of("English");
    EXPECT_EQ(english.GetPointsForLetter('Q'), 10);
    EXPECT_TRUE(english.HasLetter('q'));
    EXPECT_FALSE(english.HasLetter('Q'));
    // Italian has no k in its alphabet; asking for its points is allowed and gives 0.
    EXPECT_EQ(Letters::Of("Italian").GetPointsForLetter('k'), 0);
}

TEST(Letters, AnUnknownLanguageIsEmptyAndLogged) {
    Log::Capture log;
    EXPECT_TRUE(Letters::Of("Klingon").Bag().empty());
    EXPECT_TRUE(log.Has("Language not supported Klingon"));
}
