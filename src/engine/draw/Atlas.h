// Brings the pictures of the content build: each atlas is an index and its pages in two densities.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Atlas {

inline constexpr const char* defaultFolder = "build/content/art";

// Of atlases that are also drawn at less than half their size, for instance on a map seen from far away: their pages
// keep smaller copies of themselves, or they would flicker. That takes a third more memory. Set before they are read.
void KeepSmallerCopiesOf(std::vector<std::string> atlases);

// Reads the index of every atlas in the folder. Pages are read when something on them is first drawn,
// in the density that suits the window. Returns how many atlases were read.
int LoadFolder(const std::string& folder = defaultFolder);
bool Load(const std::string& folder, std::string_view name);

}  // namespace Atlas
