// The cells of a board as nine lines of text, the row in which tiles appear on top:
//   v  tiles appear here      o  tile            =  chained tile
//   |  gap they fall through  .  hole            #  blocker, 1 to 9 with its own tiers
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "levels/LevelTemplate.h"

namespace BoardDrawing {

// Nothing where the lines are no board.
std::optional<std::vector<PlaceHolderInfo>> Read(const std::vector<std::string>& lines);

// Nothing where cells hold more than a drawing can show, such as start letters.
std::optional<std::vector<std::string>> Draw(const std::vector<PlaceHolderInfo>& cells);

}  // namespace BoardDrawing
