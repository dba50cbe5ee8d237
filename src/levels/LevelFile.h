// The JSON form of a level.
#pragma once

#include <optional>
#include <string>
#include <string_view>

struct LevelTemplate;

namespace LevelFile {

inline constexpr std::string_view dataFormat = "26";

// Nothing where the text is no level; the log then says why. `language` is the one being played.
std::optional<LevelTemplate> Read(std::string_view json, std::string_view language);

// With all members. `language` is the one being played.
std::string Write(const LevelTemplate& level, std::string_view language);

// For people and for built-in levels: without defaults, and with the cells drawn (BoardDrawing.h) where that suffices.
std::string WriteShort(const LevelTemplate& level);

// Into the balancing folder, which is created. The file is replaced as a whole or not at all.
bool SaveToFile(const LevelTemplate& level, std::string_view language, int levelIndex,
                const std::string& balancingFolder, bool appendBundleVersionNumber);

}  // namespace LevelFile
