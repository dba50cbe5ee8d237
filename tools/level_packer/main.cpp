// level_packer FILE LEVEL.json...: packs levels into an update that players get without a new release. Their numbers
// stand in the names, as in level_7.json. For the server on your desk FILE is FOLDER/Levels/LevelsData_26_Mar17AB_2.
#include <charconv>
#include <optional>
#include <string>

#include "core/GameConstants.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "levels/CompressedBlock.h"
#include "levels/LevelFile.h"
#include "player/levels/LevelsUpdate.h"

namespace {

std::optional<UpdatedLevel> ReadLevel(const std::string& path) {
    constexpr std::string_view mark = "level_";
    const std::size_t at = path.rfind(mark);
    int number = 0;
    if (at != path.npos) std::from_chars(path.data() + at + mark.size(), path.data() + path.size(), number);
    const auto text = Files::Read(path);
    const auto level = text ? LevelFile::Read(*text, GameConstants::SUPPORTED_LANGUAGES[0]) : std::nullopt;
    if (!level || number < 1) return {};
    return UpdatedLevel{number - 1, *level};
}

}  // namespace

int main(int count, char** words) {
    if (count < 3) {
        Log::Error("Usage: level_packer FILE LEVEL.json...");
        return 2;
    }
    std::vector<UpdatedLevel> levels;
    for (int i = 2; i < count; ++i) {
        const auto level = ReadLevel(words[i]);
        if (!level) {
            Log::Error("No level that can be packed: ", words[i]);
            return 1;
        }
        levels.push_back(*level);
    }
    const std::vector<std::uint8_t> stream = LevelsUpdate::Write(levels);
    if (!LevelsUpdate::Read(stream)) return 1;  // the log says why the game would refuse it
    const std::vector<std::uint8_t> packed = CompressedBlock::Store(stream);
    return Files::Write(words[1], {reinterpret_cast<const char*>(packed.data()), packed.size()}) ? 0 : 1;
}
