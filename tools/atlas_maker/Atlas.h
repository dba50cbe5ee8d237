// Draws a folder of SVG files into the pages of one atlas; assets/art/README.md describes the result.
#pragma once

#include <filesystem>

// Throws std::runtime_error naming the file and what is wrong with it.
void MakeAtlas(const std::filesystem::path& folder, const std::filesystem::path& sharedFile,
               const std::filesystem::path& target);
