// Makes dictionary files.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Words in the letter coding, in any order. Throws std::invalid_argument for one that is not.
std::vector<std::uint8_t> BuildDawgFile(std::vector<std::string> words);
