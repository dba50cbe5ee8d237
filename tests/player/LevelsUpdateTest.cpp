/*
 * Writes levels into the byte stream of an update and reads them back, whole, shortened and
 * damaged. The stream holds the levels first, then a mark and the moves and stars for languages.
 * Reading gives either all levels or nothing, so a single fault refuses the complete update.
 */
#include "player/levels/LevelsUpdate.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <string_view>

#include "engine/base/Log.h"
#include "tests/levels/Samples.h"

namespace {

// The first level is plain, the second fills the optional fields: a negative seed, start letters
// per language, a long text, letters of two and three bytes in UTF-8, and values for single
// languages. A field that is written but not read back makes the two lists differ.
std::vector<UpdatedLevel> TwoLevels() {
    std::vector<UpdatedLevel> levels = {{3, PlainLevel()}, {510, PlainLevel()}};
    LevelTemplate& level = levels[1].level;
    level.seed = -1;
    level.placeHolders[5].startAsLetter["English"] = "q";
    level.placeHolders[5].startAsLetter["Arabic"] = "&";
    level.objectives[0].texts["French"] = std::string(200, 'e');
    level.inGamePowerUps = {VorlandexInventoryItem::joker};
    level.letterDistributionOverrides = {{"x", 0}, {"é", 2}, {"€", 1}};
    level.letterDistributionOverridesForLanguages = {{"German", {{"y", 0}}}};
    level.movesForLanguages = {{"Arabic", 24}, {"Italian", 18}};
    level.starsForLanguages = {{"Arabic", 250, 350}};
    return levels;
}

constexpr std::string_view mark = "for languages";

// Gives the offset at which the mark begins, or the full size if it is not there. This holds only
// as long as no text in the sample levels contains the mark.
size_t EndOfLevels(const std::vector<uint8_t>& stream) {
    return static_cast<size_t>(std::ranges::search(stream, mark).begin() - stream.begin());
}

}  // namespace

TEST(LevelsUpdate, ReadsBackWhatItWrites) {
    EXPECT_EQ(LevelsUpdate::Read(LevelsUpdate::Write(TwoLevels())), TwoLevels());
}

TEST(LevelsUpdate, EarlierOnesEndWithTheLevels) {
    const std::vector<uint8_t> stream = LevelsUpdate::Write(TwoLevels());
    std::vector<UpdatedLevel> levels = TwoLevels();
    // Moves and stars for languages stand behind the mark, so a stream cut there comes back
    // without them. The letter overrides for languages stay, because they are stored with the
    // level itself.
    levels[1].level.movesForLanguages.clear();
    levels[1].level.starsForLanguages.clear();
    EXPECT_EQ(LevelsUpdate::Read(std::span(stream).first(EndOfLevels(stream))), levels);
}

TEST(LevelsUpdate, HasItsFieldsInTheOrderOfTheFormat) {
    const std::vector<uint8_t> stream = LevelsUpdate::Write({{3, PlainLevel()}});
    // Integers take four bytes, lowest first: 44, 1, 0, 0 is 44 + 256 = 300. Writing and reading
    // in the same wrong order would pass the test of reading back, so the order is held fixed here
    // byte by byte. Only the beginning of the stream is compared.
    const std::vector<uint8_t> beginning = {1,   0, 0, 0,  // levels
                                            3,   0, 0, 0,  // index
                                            1,             // areLettersTimed
                                            100, 0, 0, 0,  // bronzeThreshold
                                            20,            // numOfMoves
                                            44,  1, 0, 0,  // goldThreshold
                                            0,   0, 0, 0,  // inGamePowerUps
                                            0,             // isPrefilled
                                            1,   0, 0, 0,  // objectives
                                            0,   0, 0, 0, 0,  0, 0, 12, 0,  0, 0, 0, 2,
                                            0,   0, 0, 0, 30, 0, 0, 0,  72, 0, 0, 0,   // placeHolders
                                            0,   0, 0, 0, 0,  0, 0, 0,  1,  0, 0, 0};  // a cell without a start letter
    EXPECT_TRUE(std::equal(beginning.begin(), beginning.end(), stream.begin()));
}

TEST(LevelsUpdate, OneBadLevelSpoilsAll) {
    Log::Capture log;
    std::vector<UpdatedLevel> levels = TwoLevels();
    levels[1].level.placeHolders.pop_back();
    EXPECT_FALSE(LevelsUpdate::Read(LevelsUpdate::Write(levels)));
    // The level has index 510 and one cell less than the 72 it needs. The first level is sound but
    // is not given out either.
    EXPECT_TRUE(log.Has("Levels update refused: level 511: 71 cells"));

    levels = TwoLevels();
    levels[1].level.movesForLanguages[1].numOfMoves = 0;
    EXPECT_FALSE(LevelsUpdate::Read(LevelsUpdate::Write(levels)));

    levels = TwoLevels();
    levels[0].levelIndex = -1;
    EXPECT_FALSE(LevelsUpdate::Read(LevelsUpdate::Write(levels)));
}

TEST(LevelsUpdate, DamageIsRefusedOrHarmless) {
    Log::Capture log;
    const std::vector<uint8_t> sound = LevelsUpdate::Write(TwoLevels());
    const size_t end = EndOfLevels(sound);
    for (size_t length = 0; length < sound.size(); ++length) {
        // From the mark's first byte to just before its last, the answer is left open. Any other
        // shortened stream must be refused, also one that is cut after the complete mark.
        if (length >= end && length < end + mark.size()) continue;  // all levels are there
        ASSERT_FALSE(LevelsUpdate::Read(std::span(sound).first(length))) << length;
    }
    // The seed is fixed, so a failure comes back in the next run. Up to three bytes are changed
    // each time, and the result is not compared, since a changed letter or number can still make a
    // valid level. Reading only has to end without a crash.
    std::mt19937 random(5);
    for (int i = 0; i < 3000; ++i) {
        std::vector<uint8_t> damaged = sound;
        for (int k = 0; k < 3; ++k) damaged[random() % damaged.size()] = static_cast<uint8_t>(random());
        LevelsUpdate::Read(damaged);
    }
}
