/*
 * Reads the levels that come with the game, validates each, and sends it through both level
 * formats and the update format to see that it comes back equal.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

#include "levels/LevelFile.h"
#include "levels/LevelTemplate.h"
#include "levels/LevelValidation.h"
#include "player/levels/LevelsUpdate.h"

namespace {

// Yields an empty text if the file cannot be opened, which the readers then have to turn down.
std::string ReadFile(const std::string& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

TEST(BuiltInLevels, AreSound) {
    const auto hardLevels =
        nlohmann::json::parse(ReadFile("assets/levels/default/hard_levels.json")).get<std::set<int>>();
    std::vector<UpdatedLevel> all;  // as an update carries them
    // Levels are counted from 0 in the code and from 1 in file names: index 0 is level_1.json.
    for (int i = 0; i < GameConstants::NUM_OF_LEVELS; ++i) {
        SCOPED_TRACE(i + 1);
        const auto level = LevelFile::Read(ReadFile(Text("assets/levels/default/level_", i + 1, ".json")), "Arabic");
        ASSERT_TRUE(level);
        ASSERT_EQ(LevelValidation::FindFaultInContent(*level), "");
        ASSERT_EQ(level->hardLevelStatus, hardLevels.contains(i + 1));
        ASSERT_EQ(LevelFile::Read(LevelFile::Write(*level, "Arabic"), "Arabic"), level);
        ASSERT_EQ(LevelFile::Read(LevelFile::WriteShort(*level), "Arabic"), level);
        LevelTemplate& carried = all.emplace_back(i, *level).level;
        // An update brings back neither the hard mark, the cell templates nor the objective texts.
        // They are reset here, or the final comparison would fail.
        carried.hardLevelStatus = false;
        carried.cellTemplates = CellTemplates::Plain;
        for (LevelObjective& objective : carried.objectives) objective.text.clear();
    }
    ASSERT_EQ(LevelsUpdate::Read(LevelsUpdate::Write(all)), all);
}
