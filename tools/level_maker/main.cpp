// level_maker all | NUMBER...: gives the levels drawn in assets/levels/course/ their moves, seed and stars, and writes
// the level files and the games that prove them.
//
// level_maker prove all | NUMBER...: keeps the levels, but for their stars, and looks for new games where the recorded
// ones no longer prove them.
//
// level_maker report [NUMBER...]: how casual players fare with them, an island a line, and which rules are broken.
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <numeric>

#include "Building.h"
#include "OnAllCores.h"
#include "Report.h"
#include "Requests.h"
#include "Tuning.h"
#include "Vocabulary.h"
#include "engine/base/Text.h"
#include "engine/run/Application.h"
#include "engine/storage/Files.h"
#include "levels/Lessons.h"
#include "levels/LevelFile.h"

namespace {

namespace fs = std::filesystem;

constexpr auto& languages = GameConstants::SUPPORTED_LANGUAGES;
constexpr size_t longestWin = 2000;

fs::path LevelFolder() { return fs::path(Application::FindHome()) / "assets/levels/default"; }
fs::path WinsOf(std::string_view language) {
    return fs::path(Application::FindHome()) / "tests/board/wins" / Text(language, ".txt");
}
fs::path FileOf(int levelIndex) { return LevelFolder() / Text("level_", levelIndex + 1, ".json"); }

std::optional<LevelTemplate> ReadLevel(int levelIndex) {
    const auto json = Files::Read(FileOf(levelIndex));
    auto level = json ? LevelFile::Read(*json, languages[0]) : std::nullopt;
    if (level) Lessons::AddTo(*level, levelIndex);
    return level;
}

// Once for all processes.
void Prepare() {
    for (std::string_view language : languages) {
        Vocabulary::Of(language, Skill::Casual);
        Vocabulary::Of(language, Skill::Good);
        LettersFromRarest(language);
    }
    for (const DrawnLevel& drawn : Course::Get().Levels()) BuildLevel(drawn);
}

// --- The games that prove the levels

struct Proof {
    bool isMade = false;
    char wins[languageCount][longestWin] = {};
    int counts[3] = {};   // of the goals
    int weights[6] = {};  // of the colours

    void Keep(const Wins& found) {
        for (size_t i = 0; i < languageCount; ++i) found[i].copy(wins[i], longestWin - 1);
        isMade = true;
    }
};

// A line for each level.
std::vector<std::string> ReadWins(std::string_view language) {
    std::vector<std::string> wins(GameConstants::NUM_OF_LEVELS);
    std::ifstream file(WinsOf(language));
    for (std::string& line : wins) std::getline(file, line);
    return wins;
}

void WriteWins(std::span<const int> levelIndices, std::span<const Proof> proofs) {
    for (size_t language = 0; language < languageCount; ++language) {
        std::vector<std::string> wins = ReadWins(languages[language]);
        for (size_t i = 0; i < proofs.size(); ++i) {
            if (proofs[i].isMade) wins[levelIndices[i]] = proofs[i].wins[language];
        }
        std::ofstream file(WinsOf(languages[language]));
        for (const std::string& line : wins) file << line << '\n';
    }
}

bool HaveAll(std::span<const Proof> proofs) { return !proofs.empty() && std::ranges::all_of(proofs, &Proof::isMade); }

// --- Commands

void TuneLevel(int levelIndex, Proof& proof) {
    const DrawnLevel& drawn = Course::Get()[levelIndex];
    const auto present = ReadLevel(levelIndex);
    const auto tuned = Tune(drawn, present ? &*present : nullptr);
    if (!tuned) {
        std::cerr << Text("level ", drawn.number, " can't be won\n");
        return;
    }
    std::ofstream(FileOf(levelIndex)) << LevelFile::WriteShort(tuned->level);
    for (size_t i = 0; i < tuned->drawn.goals.size(); ++i) proof.counts[i] = tuned->drawn.goals[i].count;
    for (size_t i = 0; i < tuned->drawn.colours.size(); ++i) proof.weights[i] = tuned->drawn.colours[i].weight;
    proof.Keep(tuned->wins);
    std::string line = Text("level ", drawn.number, ": ", tuned->level.numOfMoves, " moves");
    for (const std::string& rule : FindBrokenRules(tuned->drawn, tuned->level, tuned->measured)) {
        line += "; " + rule;
    }
    std::cerr << line + '\n';
}

void WriteChanges(std::span<const int> levelIndices, std::span<const Proof> proofs) {
    for (size_t i = 0; i < proofs.size(); ++i) {
        if (!proofs[i].isMade) continue;
        DrawnLevel drawn = Course::Get()[levelIndices[i]];
        for (size_t goal = 0; goal < drawn.goals.size(); ++goal) drawn.goals[goal].count = proofs[i].counts[goal];
        for (size_t colour = 0; colour < drawn.colours.size(); ++colour) {
            drawn.colours[colour].weight = proofs[i].weights[colour];
        }
        Course::Change(drawn);
    }
}

void WriteHardLevels() {
    std::string numbers;
    for (const DrawnLevel& drawn : Course::Get().Levels()) {
        if (drawn.isHard) numbers += Text(numbers.empty() ? "" : ",", drawn.number);
    }
    std::ofstream(LevelFolder() / "hard_levels.json") << '[' << numbers << "]\n";
}

bool TuneLevels(const std::vector<int>& levelIndices) {
    WriteHardLevels();
    const auto proofs = OnAllCores<Proof>(static_cast<int>(levelIndices.size()),
                                          [&](int i, Proof& proof) { TuneLevel(levelIndices[i], proof); });
    WriteWins(levelIndices, proofs);
    WriteChanges(levelIndices, proofs);
    return HaveAll(proofs);
}

bool ProveLevels(const std::vector<int>& levelIndices) {
    std::array<std::vector<std::string>, languageCount> recorded;
    std::ranges::transform(languages, recorded.begin(), ReadWins);
    const auto proofs = OnAllCores<Proof>(static_cast<int>(levelIndices.size()), [&](int i, Proof& proof) {
        auto level = ReadLevel(levelIndices[i]);
        if (level) SetPowerUps(*level, Course::Get()[levelIndices[i]]);
        Wins old;
        for (size_t language = 0; language < languageCount; ++language) {
            old[language] = recorded[language][levelIndices[i]];
        }
        const auto wins = level ? Prove(*level, old) : std::nullopt;
        if (wins) proof.Keep(*wins);
        if (wins) std::ofstream(FileOf(levelIndices[i])) << LevelFile::WriteShort(*level);
        if (!wins) std::cerr << Text("level ", levelIndices[i] + 1, " can't be won\n");
    });
    WriteWins(levelIndices, proofs);
    return HaveAll(proofs);
}

bool ReportLevels(const std::vector<int>& levelIndices) {
    const auto measured =
        OnAllCores<ReportedLevel>(static_cast<int>(levelIndices.size()), [&](int i, ReportedLevel& reported) {
            if (const auto level = ReadLevel(levelIndices[i])) reported = ReportLevel(levelIndices[i], *level);
        });
    return PrintReport(levelIndices, measured);
}

std::vector<int> LevelsOf(std::span<char* const> wishes) {
    std::vector<int> levelIndices;
    for (const char* wish : wishes) {
        if (std::string_view(wish) == "all") {
            levelIndices.resize(GameConstants::NUM_OF_LEVELS);
            std::iota(levelIndices.begin(), levelIndices.end(), 0);
            return levelIndices;
        }
        const int index = std::atoi(wish) - 1;
        if (index < 0 || index >= GameConstants::NUM_OF_LEVELS) return {};
        levelIndices.push_back(index);
    }
    return levelIndices;
}

}  // namespace

int main(int count, char** arguments) {
    std::span<char* const> wishes(arguments + 1, count - 1);
    const std::string_view command = wishes.empty() ? "" : wishes[0];
    const bool isCommand = command == "prove" || command == "report";
    if (isCommand) wishes = wishes.subspan(1);
    static char all[] = "all";
    char* const everything[] = {all};
    const std::vector<int> levelIndices = LevelsOf(command == "report" && wishes.empty() ? everything : wishes);
    if (levelIndices.empty()) {
        std::cerr << "level_maker all | NUMBER...\nlevel_maker prove all | NUMBER...\nlevel_maker report [NUMBER...]\n";
        return 2;
    }
    try {
        fs::current_path(Application::FindHome());
        Prepare();
        if (command == "prove") return ProveLevels(levelIndices) ? 0 : 1;
        if (command == "report") return ReportLevels(levelIndices) ? 0 : 1;
        return TuneLevels(levelIndices) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
