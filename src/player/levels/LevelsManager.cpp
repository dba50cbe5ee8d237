/*
 * Supplies levels from the first of three places that has a playable one: the downloaded set, the
 * built-in set of the same name, then the built-in default. An update runs through TakeOver, which
 * unpacks it, stores its files, counts the levels and announces new ones to the map. The count
 * reads levels through GetLevel, so the files must be in place before it.
 * GameConstants::NUMBER_OF_MAPS is shared with the rest of the game and may be raised here.
 */
#include "player/levels/LevelsManager.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <nlohmann/json.hpp>
#include <optional>

#include "core/downloads/LiveUpdate.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "levels/CompressedBlock.h"
#include "levels/Lessons.h"
#include "levels/LevelFile.h"
#include "levels/LevelValidation.h"
#include "levels/MapArithmetic.h"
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

// None where it is missing, damaged, or no board can be made of it.
std::optional<LevelTemplate> ReadLevel(const std::string& path) {
    const auto text = Files::Read(path);
    auto level = text ? LevelFile::Read(*text, Localization::Language()) : std::nullopt;
    if (!level) return {};
    // The level is set up before it is judged. A faulty one is logged and then treated like a
    // missing one, so GetLevel goes on to the next place.
    level->SetUp(Localization::Language());
    const std::string fault = LevelValidation::FindFault(*level);
    if (fault.empty()) return level;
    Log::Error("Level ", path, " can't be played: ", fault);
    return {};
}

std::optional<std::vector<int>> ReadNumbers(const std::string& path) {
    const auto text = Files::Read(path);
    if (!text) return {};
    const Json list = ReadJson(*text);
    // One wrong entry refuses the whole list, and isHardLevel then tries the next file. An empty
    // array is valid and ends that search: it says that no level is hard.
    if (!list.is_array() || !std::ranges::all_of(list, [](const Json& item) { return item.is_number_integer(); })) {
        Log::Error("The list ", path, " is damaged");
        return {};
    }
    return list.get<std::vector<int>>();
}

std::optional<std::vector<UpdatedLevel>> Unpack(std::span<const uint8_t> update) {
    Log::Info("Decompressing...");
    try {
        // If either step throws Damaged, the whole update is refused and no file has been touched
        // yet.
        const std::vector<uint8_t> stream = CompressedBlock::Unpack(update, largestUpdate);
        Log::Info("Uncompressed size is ", stream.size());
        return LevelsUpdate::Read(stream);
    } catch (const CompressedBlock::Damaged& fault) {
        Log::Error("Levels update refused: ", fault.what());
        return {};
    }
}

// Everything is written before anything takes its place: a full disk leaves all levels as they were.
bool Store(const std::vector<UpdatedLevel>& levels, const std::string& folder) {
    const std::string gathered = folder + ".new";
    std::error_code failed;
    std::filesystem::remove_all(gathered, failed);  // of a run that was killed meanwhile
    // Stops at the first level that can't be saved; the loop below then moves nothing.
    bool isStored = std::ranges::all_of(levels, [&](const UpdatedLevel& updated) {
        return LevelFile::SaveToFile(updated.level, Localization::Language(), updated.levelIndex, gathered, true);
    });
    std::filesystem::create_directories(folder, failed);
    for (const auto& file : std::filesystem::directory_iterator(gathered, failed)) {
        // Takes the place of an older file of the same name. After the first failure no more files
        // are moved, and the rest go with the gathered folder.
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
    // Indexes start at 0 and file names at 1: index 4 is "level_5".
    const std::string name = Text("level_", levelIndex + 1);
    const std::string balancing = BalancingFolder();
    const std::string places[] = {
        Text(dataFolder, "/", balancing, "/", name, "_", LevelFile::dataFormat, ".json"),
        Text(builtInFolder, "/", balancing, "/", name, ".json"),
        Text(builtInFolder, "/default/", name, ".json"),
    };
    for (const std::string& place : places) {
        if (auto level = ReadLevel(place)) {
            // Lessons depend on the index alone, so they are added whichever place the level came
            // from.
            Lessons::AddTo(*level, levelIndex);
            return *level;
        }
    }
    // An empty level stands for none. CountLevels relies on FindFault objecting to it, or its loop
    // would not end.
    return {};
}

bool LevelsManager::isHardLevel(int levelNumber) {
    if (!hardLevels) {
        hardLevels = ReadNumbers(dataFolder + "/hard_levels.json");
        if (!hardLevels) hardLevels = ReadNumbers(Text(builtInFolder, "/", BalancingFolder(), "/hard_levels.json"));
        if (!hardLevels) hardLevels = ReadNumbers(Text(builtInFolder, "/default/hard_levels.json"));
        // Stores an empty list when no file could be read, so that later calls don't search the
        // disk again.
        if (!hardLevels) hardLevels.emplace();
    }
    return std::ranges::find(*hardLevels, levelNumber) != hardLevels->end();
}

void LevelsManager::CheckForUpdate(Component& owner) {
    const auto suffix = RemoteValues::Get<std::string>("General Settings", "levelsUpdateSuffix");
    // A suffix of "none" leaves the bare data format as the version; any other text is appended to
    // it.
    LiveUpdate::CheckForDataUpdate(owner, *this,
                                   {.name = "Levels",
                                    .dataFormatVersion = Text(LevelFile::dataFormat, suffix == "none" ? "" : suffix),
                                    .defaultLocalVersion = 1});
}

void LevelsManager::UpdateFrom(std::span<const uint8_t> bytes, Taken taken) {
    const bool isInUse = TakeOver(bytes);
    if (taken) taken(isInUse);
}

bool LevelsManager::TakeOver(std::span<const uint8_t> update) {
    // Each start brings the update again. To write hundreds of files for it would hold up the game.
    const std::string folder = Text(dataFolder, "/", BalancingFolder());
    const std::string markFile = folder + "/update";
    const std::string_view bytes(reinterpret_cast<const char*>(update.data()), update.size());
    const std::string mark = Text(std::hash<std::string_view>()(bytes));
    // The mark is a hash of the update's bytes. std::hash promises equal results only within one
    // run, but a different value merely means that the files are written once more. The counting
    // below runs in either case.
    if (Files::Read(markFile) != mark) {
        auto levels = Unpack(update);
        if (!levels) return false;
        // What cells are made of comes with the game: the form of updates has no word for it.
        for (auto& [levelIndex, level] : *levels) level.cellTemplates = GetLevel(levelIndex).cellTemplates;
        // The old mark goes before the files change and the new one comes after the last of them.
        // If the game is killed in between, no mark vouches for a half-written folder, and the
        // next start stores the update again.
        Files::Delete(markFile);
        if (!Store(*levels, folder)) return false;
        Files::Write(markFile, mark);
    }

    updatedNumOfLevels = CountLevels();
    // No more levels than the game came with: the update only changed existing ones, so the map
    // has nothing to reveal.
    if (updatedNumOfLevels <= GameConstants::NUM_OF_LEVELS) return true;

    // Compares with the count that SetNewLevelsSeen stored, so the levels stay new until it has
    // been called.
    isFirstTimeSeeingNewLevels = LastLevelsCount() < updatedNumOfLevels;
    isUpdatedWithNewLevels = true;
    // The last index is one less than the count: 120 levels end at index 119. The maximum keeps
    // the number of maps from shrinking.
    GameConstants::NUMBER_OF_MAPS =
        std::max(GameConstants::NUMBER_OF_MAPS, MapArithmetic::GetMapForLevelIndex(updatedNumOfLevels - 1));
    Port<MapPort>::Get().RevealAnyNewIslands();
    return true;
}

// New levels count as far as they follow each other without a gap.
int LevelsManager::CountLevels() const {
    // The count is also the index of the next level to try. With 100 built in and files for levels
    // 101, 102 and 104, the missing 103 ends the count at 102.
    int count = GameConstants::NUM_OF_LEVELS;
    while (LevelValidation::FindFault(GetLevel(count)).empty()) ++count;
    return count;
}

int LevelsManager::LastLevelsCount() const { return QXPrefs::GetInt(lastLevelsCountKey, GameConstants::NUM_OF_LEVELS); }

// Needs the count that TakeOver has set. Once it is stored, an update with the same number of
// levels no longer counts as new.
void LevelsManager::SetNewLevelsSeen() {
    isFirstTimeSeeingNewLevels = false;
    QXPrefs::SetInt(lastLevelsCountKey, updatedNumOfLevels);
    QXPrefs::Save();
}
