// level_maker FOLDER [NUMBER]: makes the built-in levels, or one of them, and the list of hard ones. Each is played by
// casual players until its moves and thresholds are fair. The same program makes the same levels.
// Prints how many of other players win each level, in every language.
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "Design.h"
#include "Tuning.h"
#include "Vocabulary.h"
#include "levels/LevelFile.h"
#include "levels/LevelValidation.h"

namespace {

constexpr int processes = 8;
constexpr int attempts = 25;
constexpr int gamesToMeasure = 10;

void PrintWinRates(const LevelTemplate& level, int number) {
    std::string line = Text("level ", number, ':');
    for (std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        const double rate = MeasureWinRate(level, language, gamesToMeasure);
        line += Text(' ', language, ' ', static_cast<int>(100 * rate), " %");
    }
    std::cout << line + '\n' << std::flush;
}

bool MakeLevel(int levelIndex, const std::filesystem::path& folder) {
    for (int attempt = 0; attempt < attempts; ++attempt) {
        LevelTemplate level = DesignLevel(levelIndex, attempt);
        if (!Tune(level, WantedWinRate(levelIndex))) continue;
        if (std::string fault = LevelValidation::FindFaultInContent(level); !fault.empty()) {
            std::cerr << Text("level ", levelIndex + 1, ": ", fault, "\n");
            return false;
        }
        PrintWinRates(level, levelIndex + 1);
        std::ofstream file(folder / Text("level_", levelIndex + 1, ".json"));
        return static_cast<bool>(file << LevelFile::WriteShort(level));
    }
    std::cerr << Text("level ", levelIndex + 1, ": no attempt can be won\n");
    return false;
}

// Every process takes each eighth level.
bool MakeAllLevels(const std::filesystem::path& folder) {
    for (std::string_view language : GameConstants::SUPPORTED_LANGUAGES) Vocabulary::Of(language);  // read once for all
    for (int part = 0; part < processes; ++part) {
        if (fork() != 0) continue;
        bool isMade = true;
        for (int i = part; i < GameConstants::NUM_OF_LEVELS; i += processes) isMade = MakeLevel(i, folder) && isMade;
        _exit(isMade ? 0 : 1);
    }
    bool areMade = true;
    for (int status = 0; wait(&status) > 0;) areMade = areMade && status == 0;
    return areMade;
}

void WriteHardLevels(const std::filesystem::path& folder) {
    std::string numbers;
    for (int i = 0; i < GameConstants::NUM_OF_LEVELS; ++i) {
        if (IsHardLevel(i)) numbers += Text(numbers.empty() ? "" : ",", i + 1);
    }
    std::ofstream(folder / "hard_levels.json") << '[' << numbers << "]\n";
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2 || count > 3) {
        std::cerr << "level_maker FOLDER [NUMBER]\n";
        return 2;
    }
    const std::filesystem::path folder = arguments[1];
    std::filesystem::create_directories(folder);
    WriteHardLevels(folder);
    const bool isMade = count == 3 ? MakeLevel(std::atoi(arguments[2]) - 1, folder) : MakeAllLevels(folder);
    return isMade ? 0 : 1;
}
