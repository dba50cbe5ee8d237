// The stream of levels that an update holds once it is unpacked.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "levels/LevelTemplate.h"

struct UpdatedLevel {
    int levelIndex = 0;
    LevelTemplate level;
    friend bool operator==(const UpdatedLevel&, const UpdatedLevel&) = default;
};

namespace LevelsUpdate {

// All levels, each fit for a board. Nothing where a single one is not; the log then says why.
std::optional<std::vector<UpdatedLevel>> Read(std::span<const uint8_t> stream);

std::vector<uint8_t> Write(const std::vector<UpdatedLevel>& levels);

}  // namespace LevelsUpdate
