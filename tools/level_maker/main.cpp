// level_maker FOLDER: writes the built-in levels and the list of hard ones. The same program writes the same levels.
#include <filesystem>
#include <fstream>
#include <iostream>

#include "Design.h"
#include "levels/LevelFile.h"
#include "levels/LevelValidation.h"

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "level_maker FOLDER\n";
        return 2;
    }
    const std::filesystem::path folder = arguments[1];
    std::filesystem::create_directories(folder);

    std::string hardLevels;
    for (int i = 0; i < GameConstants::NUM_OF_LEVELS; ++i) {
        const LevelTemplate level = DesignLevel(i);
        if (std::string fault = LevelValidation::FindFaultInContent(level); !fault.empty()) {
            std::cerr << "level " << i + 1 << ": " << fault << '\n';
            return 1;
        }
        std::ofstream file(folder / Text("level_", i + 1, ".json"));
        if (!(file << LevelFile::WriteShort(level))) {
            std::cerr << "cannot write to " << folder << '\n';
            return 1;
        }
        if (level.hardLevelStatus) hardLevels += Text(hardLevels.empty() ? "" : ",", i + 1);
    }
    std::ofstream(folder / "hard_levels.json") << '[' << hardLevels << "]\n";
    std::cout << GameConstants::NUM_OF_LEVELS << " levels written to " << folder.string() << '\n';
}
