/*
 * Sends level updates through the same path as a download: levels are written to a stream,
 * compressed, and handed to the manager, which checks them and stores them in its data folder.
 * Reading a level prefers the stored one and gives way to the built-in one. Preferences and folder
 * outlive a single test, so the fixture clears both before the manager is used.
 */
#include "player/levels/LevelsManager.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "levels/CompressedBlock.h"
#include "levels/LevelValidation.h"
#include "player/levels/LevelsUpdate.h"
#include "tests/levels/Samples.h"
#include "ui/text/Localization.h"

class LevelsManagerTest : public testing::Test {
  protected:
    LevelsManagerTest() {
        QXPrefs::DeleteAll();
        std::filesystem::remove_all(folder);
        levels.SetDataFolder(folder);
        Localization::SetLanguage("English");
    }

    // Indices count from 0, while log messages count from 1. Each index gets the same plain level,
    // which tests recognise by its difference from the built-in one.
    void Update(std::initializer_list<int> indices) {
        std::vector<UpdatedLevel> updated;
        for (int index : indices) updated.push_back({index, PlainLevel()});
        levels.UpdateFrom(CompressedBlock::Store(LevelsUpdate::Write(updated)));
    }

    const std::string folder = testing::TempDir() + "levels_manager";
    LevelsManager levels;
    Log::Capture log;
};

TEST_F(LevelsManagerTest, AnswersFromTheBuiltInLevels) {
    EXPECT_EQ(levels.GetLevel(509).placeHolders.size(), 72u);
    // The built-in levels end at index 509. Beyond them comes an empty template, not an error.
    EXPECT_EQ(levels.GetLevel(510), LevelTemplate());
    EXPECT_TRUE(levels.isHardLevel(99));
    EXPECT_FALSE(levels.isHardLevel(100));

    const LevelTemplate first = levels.GetLevel(0);
    RemoteValues::Replace("General Settings", Json{{"levelBalancingOverwrite", true}});
    EXPECT_EQ(levels.GetLevel(0), first) << "without levels of their own, tests play the default ones";
    RemoteValues::ReturnToBuiltIn();
}

TEST_F(LevelsManagerTest, WhatCanNotBePlayedOrReadGivesWayToTheBuiltInOnes) {
    const LevelTemplate builtIn = levels.GetLevel(3);
    Update({3});
    // Makes sure that the stored level is really in use. Otherwise the comparisons below would
    // hold without any fallback.
    ASSERT_NE(levels.GetLevel(3), builtIn);
    std::filesystem::path stored;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) stored = file.path();
    // Covers an object without fields, an empty file, the wrong kind of JSON, and a level that can
    // be read but has no moves to play.
    for (const char* text : {"{}", "", "[1]", R"({"numOfMoves": 0})"}) {
        ASSERT_TRUE(Files::Write(stored, text));
        EXPECT_EQ(levels.GetLevel(3), builtIn) << text;
    }
    // A folder in the place of the file makes reading fail, and the built-in list of hard levels
    // must answer.
    std::filesystem::create_directories(folder + "/hard_levels.json");
    EXPECT_TRUE(levels.isHardLevel(99));
}

TEST_F(LevelsManagerTest, AnUpdateOfKnownLevelsOnlyReplacesThem) {
    Update({3});
    EXPECT_EQ(levels.GetLevel(3).goldThreshold, 300);
    EXPECT_EQ(levels.UpdatedNumOfLevels(), 510);
    EXPECT_FALSE(levels.isUpdatedWithNewLevels);
    EXPECT_FALSE(levels.IsFirstTimeSeeingNewLevels());
}

TEST_F(LevelsManagerTest, AnUpdatedLevelKeepsItsJelly) {
    const LevelTemplate before = levels.GetLevel(275);
    Update({275});
    EXPECT_NE(levels.GetLevel(275).placeHolders, before.placeHolders);
    // The update brings other cells for level 275, but its cell templates must stay Jelly.
    EXPECT_EQ(levels.GetLevel(275).cellTemplates, CellTemplates::Jelly);
}

TEST_F(LevelsManagerTest, NewLevelsCountUpToTheFirstGap) {
    // 510 and 511 follow the built-in levels directly, but 512 is missing. The count stops at 512,
    // and level 513 is not counted although it was sent.
    Update({510, 511, 513});
    EXPECT_EQ(levels.UpdatedNumOfLevels(), 512);
    EXPECT_TRUE(levels.isUpdatedWithNewLevels);
    EXPECT_TRUE(levels.IsFirstTimeSeeingNewLevels());
    EXPECT_EQ(LevelValidation::FindFault(levels.GetLevel(511)), "");

    levels.SetNewLevelsSeen();
    EXPECT_EQ(levels.LastLevelsCount(), 512);
    // Sends a level that is already counted. The number stays at the 512 that were marked as seen,
    // so nothing is new to the player.
    Update({510});
    EXPECT_FALSE(levels.IsFirstTimeSeeingNewLevels());
}

// The first level still finds room on the disk, the second one doesn't.
TEST_F(LevelsManagerTest, AnUpdateThatTheDiskRefusesChangesNothing) {
    const LevelTemplate before = levels.GetLevel(3);
    std::vector<UpdatedLevel> updated = {{3, PlainLevel()}, {4, PlainLevel()}};
    // This text alone is longer than the limit of 50,000 bytes set below, so the second level
    // cannot be stored while the first one can.
    updated[1].level.facebookLevelId.assign(100'000, 'x');
    // Writing past the limit raises this signal, which would end the process. Ignored, it turns
    // into a failed write that the manager can notice.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Only the soft limit is lowered. The hard one stays as it was, so the usual limit can be set
    // again afterwards.
    const rlimit small{50'000, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    // Starts as true so that only a call with false can change it. The value is read right after
    // UpdateFrom, so the answer has to come before that returns.
    bool isInUse = true;
    levels.UpdateFrom(CompressedBlock::Store(LevelsUpdate::Write(updated)), [&](bool isTaken) { isInUse = isTaken; });
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_FALSE(isInUse);
    EXPECT_EQ(levels.GetLevel(3), before);
}

TEST_F(LevelsManagerTest, ADamagedUpdateChangesNothing) {
    const LevelTemplate before = levels.GetLevel(3);
    std::vector<UpdatedLevel> updated = {{3, PlainLevel()}, {4, LevelTemplate()}};
    levels.UpdateFrom(CompressedBlock::Store(LevelsUpdate::Write(updated)));
    levels.UpdateFrom(std::vector<uint8_t>{0x47, 1, 2});
    levels.UpdateFrom({});
    // Refused updates must not even create the folder: the check of all levels comes before the
    // first write. The level without cells has index 4 and is called level 5 in the log.
    EXPECT_FALSE(std::filesystem::exists(folder));
    EXPECT_EQ(levels.GetLevel(3), before);
    EXPECT_EQ(levels.UpdatedNumOfLevels(), 0);
    EXPECT_TRUE(log.Has("Levels update refused: level 5: 0 cells"));
}
