// All that the levels teach, in the order of the levels.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "levels/LevelTutorial.h"

struct LevelTemplate;

namespace Lessons {

// Read once. A file that can't be read is logged, and nothing is taught.
std::span<const LevelTutorial> All();

// Lets the level teach what belongs there. Nothing where its board isn't the one that the lesson was drawn for.
void AddTo(LevelTemplate& level, int levelIndex);

// Throws std::runtime_error, which names the line.
std::vector<LevelTutorial> Read(std::string_view text);

}  // namespace Lessons
