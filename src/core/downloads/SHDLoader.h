// Sharper pictures for the class of devices that ResolutionSwitchController calls SHD: a bundle for each atlas, fetched
// once and kept. What is in it takes the place of the pictures of the same names.
#pragma once

#include <functional>
#include <string>

namespace SHDLoader {

inline constexpr int TOTAL_ASSET_BUNDLES = 11;

std::string AtlasName(int index);
std::string GetAssetBundleName(int index);  // it carries the atlas's version: a newer one is fetched anew

bool HasAlreadyDownloadedAtlas(int index);
void SetAlreadyDownloadedAtlas(int index);
bool HasDownloadedAllAtlases();

// Shows all of them, one after the other; what is here already comes from the disk. Where one can't be had the rest is
// left for another time, and `then` hears false.
void ShowAll(std::function<void(float share)> onProgress, std::function<void(bool areAllThere)> then);

}  // namespace SHDLoader
