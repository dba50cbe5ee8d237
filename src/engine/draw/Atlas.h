// Brings the pictures of the content build: each atlas is an index and its pages in two densities.
#pragma once

#include <string>
#include <string_view>

namespace Atlas {

inline constexpr const char* defaultFolder = "build/content/art";

// Reads the index of every atlas in the folder. Pages are read when something on them is first drawn,
// in the density that suits the window. Returns how many atlases were read.
int LoadFolder(const std::string& folder = defaultFolder);
bool Load(const std::string& folder, std::string_view name);

}  // namespace Atlas
