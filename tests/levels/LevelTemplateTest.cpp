/*
 * Follows a level from its JSON text to the template that is played. LevelFile writes and reads
 * the text in a full and a short form, SetUp then fits the template to one language, and
 * LevelValidation names the first fault that would spoil a board or its words. The tests start
 * from PlainLevel, or from RichLevel where unusual fields matter, and change a copy of their own.
 * Refusals are checked by the logged reason as well as by the empty result.
 */
#include "levels/LevelTemplate.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>

#include "engine/base/Log.h"
#include "levels/LevelFile.h"
#include "levels/LevelValidation.h"
#include "tests/levels/Samples.h"

namespace {

// Sets many fields away from PlainLevel, so that one lost in writing or reading makes the
// comparison of whole levels fail. It must stay free of faults, because the validation test
// expects none in it: that is why the tiers are set on cell 9, which is a blocker.
LevelTemplate RichLevel() {
    LevelTemplate level = PlainLevel();
    level.seed = 42;
    level.isPrefilled = true;
    level.areLettersTimed = false;
    level.placeHolders[3].isChained = true;
    level.placeHolders[4].startAsLetter["English"] = "q";
    level.placeHolders[4].startAsLetter["Arabic"] = "&";
    level.placeHolders[9].placeHolderType = PlaceHolderType::Blocker;
    level.placeHolders[9].blockerTierOverride = 3;
    level.objectives.emplace_back();
    level.objectives[1].type = LevelObjectiveType::NumOfWordsWithLetter;
    level.objectives[1].targetValue = 2;
    for (auto& text : level.objectives[1].texts.inOrder) text = "a";
    // French alone differs from the "a" given to the other languages, and it is a capital, so a
    // test can tell both which text was taken and that SetUp lowered it.
    level.objectives[1].texts["French"] = "E";
    level.inGamePowerUps = {VorlandexInventoryItem::joker, VorlandexInventoryItem::findLongestWord};
    level.letterDistributionOverrides = {{"X", 0}};
    // French is listed twice on purpose. After SetUp the first override has to be w, from the
    // earlier entry, while languages without an entry keep the general X.
    level.letterDistributionOverridesForLanguages = {{"French", {{"w", 0}}}, {"French", {{"k", 0}}}};
    level.freePowerUp = VorlandexInventoryItem::joker;
    level.hardLevelStatus = true;
    level.cellTemplates = CellTemplates::BlockedJelly;
    return level;
}

}  // namespace

TEST(LevelFile, ReadsBackWhatItWrites) {
    const LevelTemplate level = RichLevel();
    const std::string full = LevelFile::Write(level, "German");
    EXPECT_EQ(LevelFile::Read(full, "German"), level);
    // The short form may look different but has to lead back to an equal level.
    EXPECT_EQ(LevelFile::Read(LevelFile::WriteShort(level), "German"), level);
    // Pins the order of the members in the full text, which a comparison of levels cannot see.
    EXPECT_TRUE(full.starts_with(R"({"bronzeThreshold":100,"silverThreshold":200,"goldThreshold":300,"seed":42,)"));
}

TEST(LevelFile, DrawsTheBoardWhereThatSuffices) {
    LevelTemplate level = RichLevel();
    // The drawing expected below has one sign for a cell and no place for starting letters, so
    // those of cell 4 are taken away first.
    level.placeHolders[4].startAsLetter = {};
    level.placeHolders[70].placeHolderType = PlaceHolderType::InvisibleBlocker;
    level.placeHolders[62].placeHolderType = PlaceHolderType::PassThrough;
    const std::string text = LevelFile::WriteShort(level);
    EXPECT_EQ(LevelFile::Read(text, "English"), level);
    // The highest row is drawn first, so cell 0 is at the left of the last line. Cell 70 is row 8,
    // column 6 and gives the dot in the first line; cell 62 is row 7, column 6 and gives the bar
    // below it. Cell 9 shows its 3 tiers as a digit, and the chained cell 3 is the = in the last
    // line.
    EXPECT_TRUE(text.ends_with(R"("board":[
"vvvvvv.v",
"oooooo|o",
"oooooooo",
"oooooooo",
"oooooooo",
"oooooooo",
"oooooooo",
"o3oooooo",
"ooo=oooo"]}
)")) << text;
}

TEST(LevelFile, AbsentMembersKeepTheirDefaultsAndUnknownOnesAreIgnored) {
    EXPECT_EQ(LevelFile::Read(R"({"nobodyKnowsThis":[1,2]})", "English"), LevelTemplate());
}

TEST(LevelFile, EnumerationsAreNamesOrNumbers) {
    auto byName = LevelFile::Read(R"({"objectives":[{"type":"FindSpecificWord"}]})", "English");
    auto byNumber = LevelFile::Read(R"({"objectives":[{"type":7}]})", "English");
    ASSERT_TRUE(byName);
    EXPECT_EQ(byName->objectives[0].type, LevelObjectiveType::FindSpecificWord);
    // Both sides are optional, so a number that was refused would also fail here, as an empty
    // value against a full one.
    EXPECT_EQ(byName, byNumber);
}

TEST(LevelFile, ObjectiveTextIsOfThePlayedLanguageUnlessThatIsGiven) {
    auto level =
        LevelFile::Read(R"({"objectives":[{"ObjectiveText":"a"},{"ObjectiveText":"a","textFrench":"b"}]})", "French");
    ASSERT_TRUE(level);
    // A text without a language goes to the language handed to Read, here French, and the English
    // one stays empty.
    EXPECT_EQ(level->objectives[0].texts["French"], "a");
    EXPECT_EQ(level->objectives[0].texts["English"], "");
    // The text named for French wins over the general one when both are given.
    EXPECT_EQ(level->objectives[1].texts["French"], "b");
}

TEST(LevelFile, RefusesWhatIsNoLevelAndSaysWhy) {
    // The second string is a part of the logged reason. 256 is one more than numOfMoves can take,
    // and the faulty coordinates show that the reason names the outer member before the inner one.
    const std::pair<const char*, const char*> cases[] = {
        {"", "parse error"},
        {R"({"seed":1)", "parse error"},
        {"[]", "an object was expected"},
        {R"({"numOfMoves":256})", "numOfMoves: 256 is out of range"},
        {R"({"seed":1e99})", "out of range"},
        {R"({"isPrefilled":"yes"})", "isPrefilled: true or false"},
        {R"({"objectives":[{"type":"Juggle"}]})", "unknown value \"Juggle\""},
        {R"({"placeHolders":[{"coordinates":3}]})", "placeHolders: coordinates: an object"},
        {R"({"objectives":{}})", "a list was expected"},
        {R"({"board":["oooooooo"]})", "board: nine lines"},
    };
    for (auto [json, reason] : cases) {
        SCOPED_TRACE(json);
        // A new capture for each text, so that a reason logged for an earlier one cannot pass for
        // this one.
        Log::Capture log;
        EXPECT_FALSE(LevelFile::Read(json, "English"));
        EXPECT_TRUE(log.Has(reason)) << (log.Lines().empty() ? "" : log.Lines()[0]);
    }
}

TEST(LevelFile, IsSavedWholeOrReportedAsFailed) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "levels" / "default";
    // Removes the parent folder too, so SaveToFile has to make both levels of folders and no file
    // of an earlier run can be mistaken for its work.
    std::filesystem::remove_all(folder.parent_path());
    Log::Capture log;
    ASSERT_TRUE(LevelFile::SaveToFile(PlainLevel(), "English", 4, folder, true));
    // The level index counts from 0 and the file name from 1, so index 4 is saved as level 5.
    std::ifstream file(folder / "level_5_26.json");
    // The extra parentheses around the first iterator keep the line from being read as the
    // declaration of a function.
    const std::string text((std::istreambuf_iterator<char>(file)), {});
    EXPECT_EQ(LevelFile::Read(text, "English"), PlainLevel());

    // A plain file stands where the folder should be, so nothing can be created below it and the
    // saving has to fail.
    const std::string notAFolder = folder / "level_5_26.json";
    EXPECT_FALSE(LevelFile::SaveToFile(PlainLevel(), "English", 4, notAFolder, true));
    EXPECT_TRUE(log.Has("Unable to write JSON level configuration:"));
}

TEST(LevelTemplate, GradesScoresAtTheirThresholds) {
    const LevelTemplate level = PlainLevel();
    EXPECT_EQ(level.GetStarTypeFromScore(99), StarType::None);
    // A threshold belongs to the better grade: 99 points earn nothing, 100 are bronze.
    EXPECT_EQ(level.GetStarTypeFromScore(100), StarType::Bronze);
    EXPECT_EQ(level.GetStarTypeFromScore(200), StarType::Silver);
    EXPECT_EQ(level.GetStarTypeFromScore(300), StarType::Gold);
    // A template without thresholds of its own gives gold even for 0 points.
    EXPECT_EQ(LevelTemplate().GetStarTypeFromScore(0), StarType::Gold);
}

TEST(LevelTemplate, HasStarsOfItsOwnWhereLettersAreWorthMore) {
    LevelTemplate level = PlainLevel();
    level.starsForLanguages = {{"Italian", 250, 400}};
    // The same level is set up for French and then for Italian, so the first SetUp must leave the
    // Italian entry in place. 300 points are gold by the plain thresholds but silver in Italian,
    // where gold takes 400.
    level.SetUp("French");
    EXPECT_EQ(level.GetStarTypeFromScore(300), StarType::Gold);
    level.SetUp("Italian");
    EXPECT_EQ(level.GetStarTypeFromScore(300), StarType::Silver);
    EXPECT_EQ(level.GetStarTypeFromScore(400), StarType::Gold);
}

TEST(LevelTemplate, GivesMoreMovesWhereWordsComeHarder) {
    // Only the first pair names its type; the list takes its element type from there, and the
    // other braces are converted to it.
    for (auto [language, moves] : {std::pair{"English", 20}, {"French", 20}, {"Arabic", 24}}) {
        SCOPED_TRACE(language);
        LevelTemplate level = PlainLevel();
        // Arabic has an entry and gets 24 moves. English and French have none and keep the 20 of
        // PlainLevel; the Italian entry must not leak into them.
        level.movesForLanguages = {{"Arabic", 24}, {"Italian", 18}};
        level.SetUp(language);
        EXPECT_EQ(level.numOfMoves, moves);
    }
}

TEST(LevelTemplate, TakesTextsAndOverridesOfThePlayedLanguage) {
    struct Case {
        const char* language;
        const char* text;
        const char* removedLetter;
    };
    for (auto [language, text, removedLetter] :
         {Case{"English", "a", "X"}, {"French", "e", "w"}, {"German", "a", "X"}}) {
        SCOPED_TRACE(language);
        LevelTemplate level = RichLevel();
        level.SetUp(language);
        EXPECT_EQ(level.objectives[1].text, text);
        EXPECT_EQ(level.letterDistributionOverrides[0].character, removedLetter);
    }
}

TEST(LevelValidation, FindsWhatWouldBreakABoard) {
    // An empty string means that no fault was found.
    EXPECT_EQ(LevelValidation::FindFault(PlainLevel()), "");
    EXPECT_EQ(LevelValidation::FindFault(RichLevel()), "");

    struct Case {
        // The beginning of the message that is expected, not the whole of it.
        const char* fault;
        std::function<void(LevelTemplate&)> spoil;
    };
    // Each case spoils one thing in a level that is otherwise sound. Cells have to lie in the
    // order of their coordinates, so swapping 7 and 8 is reported at 7, the first wrong one. Cells
    // from 64 on are the spawners: they cannot hold a blocker or be chained, and a spawner cannot
    // stand among the cells below. Blue is given to the first entry while the second is already
    // Blue, and the fourth objective is a copy of a good one, so only their number is wrong. Gold
    // equal to silver is refused too.
    const Case cases[] = {
        {"0 cells", [](LevelTemplate& level) { level = {}; }},
        {"cell 7: not in its place",
         [](LevelTemplate& level) { std::swap(level.placeHolders[7], level.placeHolders[8]); }},
        {"cell 64: cannot stand",
         [](LevelTemplate& level) { level.placeHolders[64].placeHolderType = PlaceHolderType::Blocker; }},
        {"cell 0: can only stand",
         [](LevelTemplate& level) { level.placeHolders[0].placeHolderType = PlaceHolderType::TileSpawner; }},
        {"cell 70: chained", [](LevelTemplate& level) { level.placeHolders[70].isChained = true; }},
        {"cell 1: has tiers", [](LevelTemplate& level) { level.placeHolders[1].blockerTierOverride = 1; }},
        {"colours: Letter", [](LevelTemplate& level) { level.tileDistribution[0].tileType = TileColor::Letter; }},
        {"colours: weight", [](LevelTemplate& level) { level.tileDistribution[0].probability = 0; }},
        {"colours: Blue is", [](LevelTemplate& level) { level.tileDistribution[0].tileType = TileColor::Blue; }},
        {"colours: too few", [](LevelTemplate& level) { level.tileDistribution.resize(2); }},
        {"0 objectives", [](LevelTemplate& level) { level.objectives.clear(); }},
        {"4 objectives", [](LevelTemplate& level) { level.objectives.resize(4, level.objectives[0]); }},
        {"RemoveColouredTiles: target", [](LevelTemplate& level) { level.objectives[0].targetValue = 256; }},
        {"RemoveColouredTiles: no Cyan", [](LevelTemplate& level) { level.objectives[0].tileColor = TileColor::Cyan; }},
        {"no moves", [](LevelTemplate& level) { level.numOfMoves = 0; }},
        {"star thresholds", [](LevelTemplate& level) { level.goldThreshold = level.silverThreshold; }},
    };
    for (const auto& [fault, spoil] : cases) {
        LevelTemplate level = PlainLevel();
        spoil(level);
        EXPECT_TRUE(LevelValidation::FindFault(level).starts_with(fault))
            << fault << " / " << LevelValidation::FindFault(level);
    }
}

TEST(LevelValidation, WordsMustBeSpeltWithDealtLettersInAllLanguages) {
    LevelTemplate level = PlainLevel();
    LevelObjective& objective = level.objectives[0];
    objective.type = LevelObjectiveType::NumOfWordsStartingWithLetter;
    // English alone has its letter. It passes, and the fault is found in French, whose text is
    // still empty.
    objective.texts["English"] = "k";
    EXPECT_EQ(LevelValidation::FindFaultInContent(level),
              "NumOfWordsStartingWithLetter in French: text has a wrong length");
    // English and French have a k, but the Italian alphabet does not, so the same text now fails
    // there.
    for (auto& text : objective.texts.inOrder) text = "k";
    EXPECT_EQ(LevelValidation::FindFaultInContent(level),
              "NumOfWordsStartingWithLetter in Italian: never deals the letter k");
    for (auto& text : objective.texts.inOrder) text = "a";
    EXPECT_EQ(LevelValidation::FindFaultInContent(level), "");
    // Weight 0 takes the letter out of the Arabic bag of this level alone. The override is written
    // as a capital A and still meets the small a of the text. The message differs from the one for
    // a letter that the language never has.
    level.letterDistributionOverridesForLanguages = {{"Arabic", {{"A", 0}}}};
    EXPECT_EQ(LevelValidation::FindFaultInContent(level),
              "NumOfWordsStartingWithLetter in Arabic: has no letter a in this level");
}
