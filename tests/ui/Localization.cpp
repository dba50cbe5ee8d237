/*
 * Checks how texts are found, counted and formatted, and then the shipped texts themselves. The
 * fixture's tests write small language files into a folder of their own and let Localization read
 * them, with the chosen language kept in the preferences. The tests named Texts read assets/texts
 * directly and compare typography, font coverage and keys across the supported languages.
 */
#include "ui/text/Localization.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "core/GameConstants.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/object/World.h"
#include "engine/text/Font.h"
#include "ui/text/CountedText.h"
#include "ui/text/LanguageAutoSelector.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

namespace {

class LocalizationTest : public testing::Test {
  protected:
    // Localization and preferences are shared by the whole process, so each test begins without a
    // chosen language. Texts that were loaded earlier must go as well, or a lookup would answer
    // from them and not from the new folder.
    void SetUp() override {
        QXPrefs::DeleteAll();
        std::filesystem::create_directories(folder);
        Localization::SetFolder(folder);
        Localization::Unload();
    }
    // Leads back to the shipped texts and forgets the language, for the tests that follow.
    void TearDown() override {
        std::filesystem::remove_all(folder);
        Localization::SetFolder("assets/texts");
        Localization::Unload();
        QXPrefs::DeleteAll();
    }
    // Replaces the whole file of a language. Write before the first lookup, since texts that are
    // already loaded don't follow the file.
    void Write(const std::string& language, const std::string& lines) const {
        std::ofstream(folder + "/" + language + ".txt") << lines;
    }
    const std::string folder = (std::filesystem::temp_directory_path() / "localization_test").string();
};

TEST_F(LocalizationTest, AFirstRunSpeaksArabicAndALaterOneWhatWasChosen) {
    Write("Arabic", "yes = نعم\n");
    Write("French", "yes = oui\n");
    EXPECT_EQ(Localization::Get("yes"), "نعم");
    // The second argument asks for text ready to draw: the letters in their joined forms and in
    // order from left to right, so the last letter comes first.
    EXPECT_EQ(Localization::Get("yes", true), "\uFEE2\uFECC\uFEE7");
    EXPECT_EQ(QXPrefs::GetString("Language"), "Arabic");

    int changes = 0;
    const int number = Localization::OnLocalize([&changes] { ++changes; });
    Localization::SetLanguage("French");
    // Choosing the current language again must not call the listeners, hence one change and not
    // two.
    Localization::SetLanguage("French");
    EXPECT_EQ(changes, 1);
    Localization::RemoveOnLocalize(number);
    // With the texts dropped, the next lookup has to go by the stored preference, as at a later
    // start.
    Localization::Unload();
    EXPECT_EQ(Localization::Get("yes"), "oui");

    const Log::Capture log;
    Localization::SetLanguage("../French");
    EXPECT_EQ(Localization::Get("yes"), "oui") << "an unknown language leaves the texts as they are";
}

TEST_F(LocalizationTest, TheLanguageOfAFirstRunIsChosenOnlyOnce) {
    Object& start = Object::Create("start");
    start.Add<LanguageAutoSelector>();
    EXPECT_FALSE(Localization::IsLanguageChosen()) << "a language without texts is none";
    Write("Arabic", "yes = نعم\n");
    Write("French", "yes = oui\n");
    // Adding another selector stands for another start of the game. This one finds texts and
    // chooses; the third finds a choice and leaves it alone.
    start.Add<LanguageAutoSelector>();
    EXPECT_EQ(QXPrefs::GetString("Language"), "Arabic");
    Localization::SetLanguage("French");
    start.Add<LanguageAutoSelector>();
    EXPECT_EQ(QXPrefs::GetString("Language"), "French");
    World::Clear();
}

TEST_F(LocalizationTest, LinesAreKeysAndValues) {
    // A line is split at its first equals sign and trimmed, so a keeps "1 = 2". Of two lines with
    // the same key the later one counts, and a written \n becomes a line break. A line without an
    // equals sign gives no key, and a key without a value is treated as missing.
    Write("Arabic", "// a = comment\n a = 1 = 2 \nb = x\\ny\nempty =\nb = later\nno value\nc = two\\nlines\n");
    EXPECT_EQ(Localization::Get("a"), "1 = 2");
    EXPECT_EQ(Localization::Get("b"), "later");
    EXPECT_EQ(Localization::Get("c"), "two\nlines");
    EXPECT_EQ(Localization::Get("empty", true), "empty") << "a missing key shows itself";
    EXPECT_FALSE(Localization::Exists("no value"));
}

TEST_F(LocalizationTest, CountsInTheFormsOfTheLanguage) {
    Write("Arabic", "days = {0} أيام\ndays.two = يومان\ndays.many = {0} يومًا\n");
    // English has a form for many here only to show that it isn't used: 11 and 99 still take the
    // plain key.
    Write("English", "days = {0} days\ndays.singular = a day\ndays.many = wrong\n");
    // In Arabic the form for two belongs to 2 alone, not to 102. The form for many goes by the
    // last two digits, from 11 to 99, so 111 takes it and 103 doesn't. One has no form of its own
    // in the Arabic file and falls back to the plain key.
    const struct {
        int count;
        const char* arabic;
        const char* english;
    } cases[] = {{1, "days", "days.singular"}, {2, "days.two", "days"},   {3, "days", "days"},   {10, "days", "days"},
                 {11, "days.many", "days"},    {99, "days.many", "days"}, {100, "days", "days"}, {102, "days", "days"},
                 {103, "days", "days"},        {111, "days.many", "days"}};
    // No language was set, so this runs in Arabic, the language of a first run.
    for (const auto& c : cases) EXPECT_EQ(CountedKey("days", c.count), c.arabic) << c.count;
    Localization::SetLanguage("English");
    for (const auto& c : cases) EXPECT_EQ(CountedKey("days", c.count), c.english) << c.count;
    EXPECT_EQ(CountedText("days", 1), "a day");
}

TEST(Format, PutsValuesInPlaceAndLeavesBrokenPlacesAlone) {
    EXPECT_EQ(Format("{0} of {1}, {0}", {"3", "5"}), "3 of 5, 3");
    // A number beyond the values, a name and braces that don't close all stay as written.
    EXPECT_EQ(Format("{2} {x} { {0", {"3"}), "{2} {x} { {0");
}

TEST(ShownNumbers, GroupTheirDigitsAsTheLanguageDoes) {
    EXPECT_EQ(TwoDigits(5), "05");
    EXPECT_EQ(TwoDigits(123), "123");
    const std::pair<std::string_view, std::string_view> millions[] = {
        {"Arabic", "1,234,567"}, {"German", "1.234.567"}, {"French", "1\u00A0234\u00A0567"}};
    for (const auto& [language, shown] : millions) {
        Localization::SetLanguage(language);
        EXPECT_EQ(GroupedDigits(1234567), shown);
        // The sign is not a digit: three digits after a minus get no separator.
        EXPECT_EQ(GroupedDigits(-123), "-123");
    }
    Localization::SetLanguage(Localization::firstLanguage);
}

// Typewriter signs look poor in large letters, and a French mark must not begin a line.
TEST(Texts, AreSetAsInBooks) {
    for (const auto& language : GameConstants::SUPPORTED_LANGUAGES) {
        std::ifstream file("assets/texts/" + std::string(language) + ".txt");
        for (std::string line; std::getline(file, line);) {
            if (line.starts_with("//")) continue;
            EXPECT_EQ(line.find_first_of("'\""), std::string::npos) << language << ": " << line;
            if (language != "French") continue;
            // These marks are paired with an ordinary space, at which a line may break. French
            // texts need a no-break space there, which this search doesn't find.
            for (const char* mark : {" !", " ?", " :", " ;", " »", "« "}) {
                EXPECT_EQ(line.find(mark), std::string::npos) << "needs a space that doesn't break: " << line;
            }
        }
    }
}

TEST(Texts, TheFontsHaveEveryLetter) {
    for (const auto& language : GameConstants::SUPPORTED_LANGUAGES) {
        std::ifstream file("assets/texts/" + std::string(language) + ".txt");
        std::set<char32_t> letters;
        for (std::string line; std::getline(file, line);) {
            // Arabic letters are drawn in their joined forms, so the fonts are asked for those and
            // not for the letters as typed. Whole lines are taken, keys and comments included.
            const std::string shown = StringExtension::ArabicFix(line);
            for (std::size_t at = 0; at < shown.size();) letters.insert(NextUtf8(shown, at));
        }
        // Also fails when the file can't be read, which would otherwise leave no letters to check.
        EXPECT_GT(letters.size(), 50u) << language;
        for (const char* weight : {"Regular", "Medium", "SemiBold", "Bold", "ExtraBold"}) {
            const Font& font = Font::Find(std::string("BalooBhaijaan2-") + weight);
            for (const char32_t letter : letters) {
                EXPECT_TRUE(font.Has(letter)) << language << ", " << weight << ": " << EncodeUtf8({&letter, 1});
            }
        }
    }
}

// Every language says everything, with the same values in it. Only the forms that nouns take after numbers are its own.
TEST(Texts, AllLanguagesHaveTheSameKeysAndPlaceholders) {
    // A singular is not among these, so a language can have one only if Arabic has that key too.
    const auto isFormOfNumber = [](const std::string& key) {
        return key.ends_with(".two") || key.ends_with(".few") || key.ends_with(".many");
    };
    const auto read = [&](std::string_view language) {
        std::map<std::string, std::set<std::string>> places;
        std::ifstream file("assets/texts/" + std::string(language) + ".txt");
        for (std::string line; std::getline(file, line);) {
            const std::size_t equals = line.find(" = ");
            if (line.starts_with("//") || equals == std::string::npos) continue;
            if (isFormOfNumber(line.substr(0, equals))) continue;
            // The entry is made even if the text has no placeholder, so that its key is still
            // compared.
            std::set<std::string>& found = places[line.substr(0, equals)];
            for (std::size_t at = line.find('{'); at != std::string::npos; at = line.find('{', at + 1)) {
                // Three characters take in a brace, one digit and the closing brace, as in {0}. A
                // set leaves each language free to order and repeat its values.
                found.insert(line.substr(at, 3));
            }
        }
        return places;
    };
    const auto arabic = read("Arabic");
    EXPECT_GT(arabic.size(), 100u);
    for (const auto& language : GameConstants::SUPPORTED_LANGUAGES) {
        const auto texts = read(language);
        // The first loop finds what a language lacks or fills differently, the second what it has
        // beyond Arabic. Neither would notice the other's case.
        for (const auto& [key, places] : arabic) {
            const auto found = texts.find(key);
            if (found == texts.end())
                ADD_FAILURE() << language << ".txt lacks \"" << key << '"';
            else
                EXPECT_EQ(found->second, places) << language << ".txt, " << key;
        }
        for (const auto& [key, places] : texts) {
            EXPECT_TRUE(arabic.contains(key)) << "Arabic.txt lacks \"" << key << "\", which " << language << " has";
        }
    }
}

}  // namespace
