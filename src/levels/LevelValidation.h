// What a level must hold before a board is built from it. Each answer is the first fault found, or empty.
#pragma once

#include <string>

struct LevelTemplate;

namespace LevelValidation {

// Cells, colours, numbers: with a fault here the board would fail or never come to rest.
std::string FindFault(const LevelTemplate& level);

// Also what makes a level fair in all languages: texts spelled with letters that their language deals.
std::string FindFaultInContent(const LevelTemplate& level);

}  // namespace LevelValidation
