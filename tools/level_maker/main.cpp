// level_maker all | NUMBER...: makes the built-in levels, or some of them. Casual players play each until its moves,
// seed and stars are fair, and good ones until they have all stars in every language. The same program makes the same
// levels.
//
// level_maker prove NUMBER: keeps a level as it was changed by hand, and has good players find all its stars anew.
//
// level_maker replay: plays those wins again, then lets casual players try each level, and prints how many of a hundred
// win on each island in every language.
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <numeric>

#include "Course.h"
#include "Design.h"
#include "OnAllCores.h"
#include "Player.h"
#include "Tuning.h"
#include "board/BuiltInWords.h"
#include "board/WrittenGame.h"
#include "engine/run/Application.h"
#include "engine/storage/Files.h"
#include "levels/LevelFile.h"
#include "levels/LevelValidation.h"
#include "levels/MapArithmetic.h"

namespace {

namespace fs = std::filesystem;

constexpr auto& languages = GameConstants::SUPPORTED_LANGUAGES;

fs::path LevelFolder() { return fs::path(Application::FindHome()) / "assets/levels/default"; }
fs::path WinsOf(std::string_view language) {
    return fs::path(Application::FindHome()) / "tests/board/wins" / Text(language, ".txt");
}
fs::path FileOf(int levelIndex) { return LevelFolder() / Text("level_", levelIndex + 1, ".json"); }

void ReadVocabularies() {  // once for all processes
    for (std::string_view language : languages) Vocabulary::Of(language, Skill::Casual);
}

// --- Making

struct MadeLevel {
    bool isMade = false;
    char wins[languageCount][1000] = {};
};

void MakeLevel(int levelIndex, MadeLevel& made) {
    constexpr int attempts = 40;
    int attempt = 0;
    for (; attempt < attempts && !made.isMade; ++attempt) {
        LevelTemplate level = DesignLevel(levelIndex, attempt);
        const double tolerance = 0.1 + 0.01 * attempt;
        const auto wins = Tune(level, WantedWinRate(levelIndex), WantedMoves(levelIndex), tolerance);
        if (!wins || !LevelValidation::FindFaultInContent(level).empty()) continue;
        for (size_t i = 0; i < languageCount; ++i) (*wins)[i].copy(made.wins[i], sizeof(made.wins[i]) - 1);
        made.isMade = static_cast<bool>(std::ofstream(FileOf(levelIndex)) << LevelFile::WriteShort(level));
    }
    std::cerr << Text("level ", levelIndex + 1, made.isMade ? " made in " : " is not fair after ", attempt,
                      " attempts\n");
}

std::vector<std::string> ReadWins(std::string_view language) {
    std::vector<std::string> wins(GameConstants::NUM_OF_LEVELS);
    std::ifstream file(WinsOf(language));
    for (std::string& line : wins) std::getline(file, line);
    return wins;
}

void WriteWins(std::span<const int> levelIndices, std::span<const MadeLevel> made) {
    for (size_t language = 0; language < languageCount; ++language) {
        std::vector<std::string> wins = ReadWins(languages[language]);
        for (size_t i = 0; i < made.size(); ++i) {
            if (made[i].isMade) wins[levelIndices[i]] = made[i].wins[language];
        }
        std::ofstream file(WinsOf(languages[language]));
        for (const std::string& line : wins) file << line << '\n';
    }
}

void WriteHardLevels() {
    std::string numbers;
    for (int i = 0; i < GameConstants::NUM_OF_LEVELS; ++i) {
        if (IsHardLevel(i)) numbers += Text(numbers.empty() ? "" : ",", i + 1);
    }
    std::ofstream(LevelFolder() / "hard_levels.json") << '[' << numbers << "]\n";
}

bool MakeLevels(const std::vector<int>& levelIndices) {
    ReadVocabularies();
    IdeaOf(0);  // finds those of all levels
    const auto made = OnAllCores<MadeLevel>(static_cast<int>(levelIndices.size()),
                                            [&](int i, MadeLevel& one) { MakeLevel(levelIndices[i], one); });
    WriteWins(levelIndices, made);
    return !made.empty() && std::ranges::all_of(made, &MadeLevel::isMade);
}

bool MakeAllLevels() {
    WriteHardLevels();
    std::vector<int> all(GameConstants::NUM_OF_LEVELS);
    std::iota(all.begin(), all.end(), 0);
    return MakeLevels(all);
}

bool ProveLevel(int levelIndex) {
    const auto json = Files::Read(FileOf(levelIndex));
    const auto written = json ? LevelFile::Read(*json, languages[0]) : std::nullopt;
    if (!written) {
        std::cerr << Text("no level in ", FileOf(levelIndex).string(), '\n');
        return false;
    }
    LevelTemplate level = *written;
    const auto wins = FindWins(level);
    if (!wins) {
        std::cerr << Text("level ", levelIndex + 1, " is too hard to win all its stars\n");
        return false;
    }
    if (level != *written) {
        std::cerr << Text("gold lowered to ", level.goldThreshold, ", silver to ", level.silverThreshold, '\n');
        std::ofstream(FileOf(levelIndex)) << LevelFile::WriteShort(level);
    }
    MadeLevel proven{.isMade = true};
    for (size_t i = 0; i < languageCount; ++i) (*wins)[i].copy(proven.wins[i], sizeof(proven.wins[i]) - 1);
    WriteWins(std::span(&levelIndex, 1), std::span(&proven, 1));
    return true;
}

// --- Replaying

using Rates = std::array<double, languageCount>;

struct ReplayedLevel {
    std::array<bool, languageCount> hasAllStars{};
    Rates onItsSeed{};
    Rates onOtherSeeds{};
};

void ReplayLevel(int levelIndex, std::string_view wins, size_t language, ReplayedLevel& replayed) {
    constexpr int players = 100;
    const auto json = Files::Read(FileOf(levelIndex));
    auto level = json ? LevelFile::Read(*json, languages[language]) : std::nullopt;
    if (!level) return;
    level->SetUp(languages[language]);
    const BuiltInWords& words = Dictionary(languages[language]);
    WrittenGame game({.level = &*level, .language = languages[language], .words = &words});
    replayed.hasAllStars[language] =
        game.DoAll(wins) && game.Result() && game.Result()->won && game.Result()->stars == StarType::Gold;
    replayed.onItsSeed[language] = MeasureWinRate(*level, languages[language], players, Seeds::Own);
    replayed.onOtherSeeds[language] = MeasureWinRate(*level, languages[language], players, Seeds::Others);
}

void PrintRates(std::span<const ReplayedLevel> levels, Rates ReplayedLevel::*rates) {
    std::cout << "  levels";
    for (std::string_view language : languages) std::cout << std::setw(13) << language;
    std::cout << '\n';
    for (int island = 0; island < GameConstants::NUM_OF_ISLANDS; ++island) {
        const int first = MapArithmetic::GetStartLevelIndexOfIsland(island);
        const int count = MapArithmetic::GetNumberOfLevelsOnIsland(island);
        std::cout << std::setw(8) << Text(first + 1, '-', first + count);
        for (size_t language = 0; language < languageCount; ++language) {
            std::array<double, 2> sum{}, number{};  // of normal levels, of hard ones
            for (int i = first; i < first + count; ++i) {
                sum[IsHardLevel(i)] += 100 * (levels[i].*rates)[language];
                ++number[IsHardLevel(i)];
            }
            std::string cell = Text(std::lround(sum[0] / number[0]));
            if (number[1] > 0) cell += Text(" (", std::lround(sum[1] / number[1]), ')');
            std::cout << std::setw(13) << cell;
        }
        std::cout << '\n';
    }
}

bool ReplayAllLevels() {
    ReadVocabularies();
    std::vector<std::vector<std::string>> wins;
    for (std::string_view language : languages) wins.push_back(ReadWins(language));
    const auto levels =
        OnAllCores<ReplayedLevel>(GameConstants::NUM_OF_LEVELS, [&wins](int levelIndex, ReplayedLevel& replayed) {
            for (size_t i = 0; i < languageCount; ++i) ReplayLevel(levelIndex, wins[i][levelIndex], i, replayed);
        });
    std::cout << "Of a hundred casual players win, hard levels in brackets, on boards dealt anew:\n";
    PrintRates(levels, &ReplayedLevel::onOtherSeeds);
    std::cout << "\nand on the boards that everybody meets:\n";
    PrintRates(levels, &ReplayedLevel::onItsSeed);

    int lost = 0;
    for (size_t i = 0; i < levels.size(); ++i) {
        std::string missing;
        for (size_t language = 0; language < languageCount; ++language) {
            if (!levels[i].hasAllStars[language]) missing += Text(' ', languages[language]);
        }
        if (missing.empty()) continue;
        std::cout << "level " << i + 1 << " is not won with all stars in" << missing << '\n';
        ++lost;
    }
    std::cout << "\nAll stars in every language: " << levels.size() - lost << " of " << levels.size() << " levels\n";
    return lost == 0;
}

}  // namespace

int main(int count, char** arguments) {
    const std::string_view wish = count > 1 ? arguments[1] : "";
    if (wish == "all") return MakeAllLevels() ? 0 : 1;
    if (wish == "replay") return ReplayAllLevels() ? 0 : 1;
    if (wish == "prove" && count == 3) return ProveLevel(std::atoi(arguments[2]) - 1) ? 0 : 1;

    std::vector<int> levelIndices;
    for (int i = 1; i < count; ++i) levelIndices.push_back(std::atoi(arguments[i]) - 1);
    const auto isLevel = [](int index) { return index >= 0 && index < GameConstants::NUM_OF_LEVELS; };
    if (levelIndices.empty() || !std::ranges::all_of(levelIndices, isLevel)) {
        std::cerr << "level_maker all | NUMBER... | prove NUMBER | replay\n";
        return 2;
    }
    return MakeLevels(levelIndices) ? 0 : 1;
}
