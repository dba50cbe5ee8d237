#include "player/levels/LevelsManager.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <optional>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "levels/CompressedBlock.h"
#include "levels/Lessons.h"
#include "levels/LevelFile.h"
#include "levels/LevelValidation.h"
#include "player/levels/LevelsUpdate.h"
#include "ports/MapPort.h"
#include "ports/Port.h"
#include "ui/text/Localization.h"

namespace {

constexpr const char* builtInFolder = "assets/levels";
constexpr const char* lastLevelsCountKey = "LastLevelsCount";
constexpr size_t largestUpdate = 32 << 20;

// The set of levels that the remote settings choose.
std::string BalancingFolder() {
    return RemoteValues::Get<bool>("General Settings", "levelBalancingOverwrite") ? "abtest" : "default";
}

std::optional<std::string> ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return {};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

std::optional<LevelTemplate> ReadLevel(const std::string& path) {
    const auto text = ReadFile(path);
    return text ? LevelFile::Read(*text, Localization::Language()) : std::nullopt;
}

// Everything is written before anything takes its place: a full disk leaves all levels as they were.
bool Store(const std::vector<UpdatedLevel>& levels, const std::string& folder) {
    const std::string gathered = folder + ".new";
    std::error_code failed;
    std::filesystem::remove_all(gathered, failed);  // of a run that was killed meanwhile
    bool isStored = std::ranges::all_of(levels, [&](const UpdatedLevel& updated) {
        return LevelFile::SaveToFile(updated.level, Localization::Language(), updated.levelIndex, gathered, true);
    });
    std::filesystem::create_directories(folder, failed);
    for (const auto& file : std::filesystem::directory_iterator(gathered, failed)) {
        if (isStored) std::filesystem::rename(file, folder / file.path().filename(), failed);
        isStored = isStored && !failed;
    }
    std::filesystem::remove_all(gathered, failed);
    return isStored;
}

}  // namespace

LevelsManager& LevelsManager::Instance() {
    static LevelsManager manager;
    return manager;
}

LevelTemplate LevelsManager::GetLevel(int levelIndex) const {
    const std::string name = Text("level_", levelIndex + 1);
    const std::string balancing = BalancingFolder();
    const std::string places[] = {
        Text(dataFolder, "/", balancing, "/", name, "_", LevelFile::dataFormat, ".json"),
        Text(builtInFolder, "/", balancing, "/", name, ".json"),
        Text(builtInFolder, "/default/", name, ".json"),
    };
    for (const std::string& place : places) {
        if (auto level = ReadLevel(place)) {
            level->SetUp(Localization::Language());
            Lessons::AddTo(*level, levelIndex);
            return *level;
        }
    }
    return {};
}

bool LevelsManager::isHardLevel(int levelNumber) {
    if (!areHardLevelsRead) {
        areHardLevelsRead = true;
        auto text = ReadFile(dataFolder + "/hard_levels.json");
        if (!text) text = ReadFile(Text(builtInFolder, "/", BalancingFolder(), "/hard_levels.json"));
        if (!text) text = ReadFile(Text(builtInFolder, "/default/hard_levels.json"));
        const Json list = Json::parse(text.value_or("[]"), nullptr, false);
        if (!list.is_array()) Log::Error("The list of hard levels is damaged");
        for (const Json& number : list) {
            if (number.is_number_integer()) hardLevels.push_back(number.get<int>());
        }
    }
    return std::ranges::find(hardLevels, levelNumber) != hardLevels.end();
}

void LevelsManager::UpdateFrom(std::span<const uint8_t> bytes, Taken taken) {
    const bool isInUse = TakeOver(bytes);
    if (taken) taken(isInUse);
}

bool LevelsManager::TakeOver(std::span<const uint8_t> update) {
    Log::Info("Decompressing...");
    std::vector<uint8_t> stream;
    try {
        stream = CompressedBlock::Unpack(update, largestUpdate);
    } catch (const CompressedBlock::Damaged& fault) {
        Log::Error("Levels update refused: ", fault.what());
        return false;
    }
    Log::Info("Uncompressed size is ", stream.size());
    const auto levels = LevelsUpdate::Read(stream);
    if (!levels) return false;

    if (!Store(*levels, Text(dataFolder, "/", BalancingFolder()))) return false;
    updatedNumOfLevels = CountLevels();
    if (updatedNumOfLevels <= GameConstants::NUM_OF_LEVELS) return true;

    isFirstTimeSeeingNewLevels = LastLevelsCount() < updatedNumOfLevels;
    isUpdatedWithNewLevels = true;
    Port<MapPort>::Get().RevealAnyNewIslands();
    return true;
}

// New levels count as far as they follow each other without a gap.
int LevelsManager::CountLevels() const {
    int count = GameConstants::NUM_OF_LEVELS;
    while (LevelValidation::FindFault(GetLevel(count)).empty()) ++count;
    return count;
}

int LevelsManager::LastLevelsCount() const { return QXPrefs::GetInt(lastLevelsCountKey, GameConstants::NUM_OF_LEVELS); }

void LevelsManager::SetNewLevelsSeen() {
    isFirstTimeSeeingNewLevels = false;
    QXPrefs::SetInt(lastLevelsCountKey, updatedNumOfLevels);
    QXPrefs::Save();
}
