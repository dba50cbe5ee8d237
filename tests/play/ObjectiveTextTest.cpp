/*
 * Checks the wording of level objectives across languages, with a helper that fills in an
 * objective and returns its text. The language is a global setting, so each test chooses its own
 * before it asks for a text.
 */
#include "play/hud/ObjectiveText.h"

#include <gtest/gtest.h>

#include "levels/LevelTemplate.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

// Sets the fields for target, word length and letters whatever the type is, so one helper serves
// them all. The length stays at 4.
std::string TextOf(LevelObjectiveType type, int target, const std::string& letters = "") {
    LevelObjective objective;
    objective.type = type;
    objective.targetValue = target;
    objective.wordLength = 4;
    objective.text = letters;
    return GetObjectiveText(objective);
}

}  // namespace

TEST(ObjectiveText, NamesTargetAndLettersInEveryLanguage) {
    using Type = LevelObjectiveType;
    for (std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        SCOPED_TRACE(language);
        Localization::SetLanguage(language);
        // Goes through the enum itself, so a type added later is tested without a change here.
        for (const auto& [type, name] : enumMembers<Type>) {
            if (name.starts_with("NOT_SUPPORTED")) {
                EXPECT_EQ(TextOf(type, 3), "");
                continue;
            }
            // One and three try the singular and the plural, "ab" and "aa" different and repeated
            // letters. A text that still begins with its key has no translation, and a brace left
            // in it is a gap that wasn't filled.
            for (int target : {1, 3}) {
                for (const char* letters : {"ab", "aa"}) {
                    const std::string text = TextOf(type, target, letters);
                    EXPECT_FALSE(text.starts_with("levelInfo.")) << text;
                    EXPECT_EQ(text.find('{'), text.npos) << text;
                }
            }
        }
    }
}

TEST(ObjectiveText, ShowsWordsInTheLettersOfTheLanguage) {
    Localization::SetLanguage("German");
    // Levels spell words in plain characters that stand for letters of the language: "b!r" is
    // shown as BÄR, in capitals.
    EXPECT_NE(TextOf(LevelObjectiveType::FindSpecificWord, 1, "b!r").find("BÄR"), std::string::npos);
    Localization::SetLanguage("Arabic");
    // The expected word goes through the same fix as the shown one, since Arabic letters change
    // form with their neighbours.
    const std::string word = StringExtension::ArabicFix("باب");
    EXPECT_NE(TextOf(LevelObjectiveType::FindSpecificWord, 1, "kak").find(word), std::string::npos);
}

// Red and blue, 12 each, share one general line, while a single colour keeps its own text with its
// number. The second check guards against using the general line too early.
TEST(ObjectiveText, TellsTilesOfSeveralColoursOnce) {
    Localization::SetLanguage("English");
    LevelObjective red, blue, bombs;
    red.type = blue.type = LevelObjectiveType::RemoveColouredTiles;
    red.targetValue = blue.targetValue = 12;
    bombs.type = LevelObjectiveType::ActivateBombTiles;
    bombs.targetValue = 3;
    EXPECT_EQ(GetFirstObjectives(std::vector{red, blue, bombs}), "Clear tiles\n" + GetObjectiveText(bombs));
    EXPECT_EQ(GetFirstObjectives(std::vector{red, bombs}), GetObjectiveText(red) + "\n" + GetObjectiveText(bombs));
}
