/*
 * Goes through a fixed list of atlases in order, loading those on the disk and fetching the bundle
 * of the first that isn't there, then going on from the next. A preference for each name and
 * version marks what was unpacked and loaded. The first failure ends the run, and a later one
 * starts from the beginning but finds the marked ones on the disk.
 */
#include "core/downloads/SHDLoader.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "core/downloads/AssetBundleDownloadManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/draw/Atlas.h"
#include "engine/storage/Files.h"

namespace {

struct SharpAtlas {
    const char* name;
    const char* version;
};
// The place in this list is the index used throughout. A new version changes both the preference
// key and the bundle's name, so that atlas is fetched again.
constexpr std::array<SharpAtlas, SHDLoader::TOTAL_ASSET_BUNDLES> atlases{{{"GameAtlas", "1.83"},
                                                                          {"MapAtlas", "1.28"},
                                                                          {"CompressedAtlas", "1.43"},
                                                                          {"CompressedAtlas2", "1.39"},
                                                                          {"CompressedAtlas3", "1.10"},
                                                                          {"AdditiveAtlas", "1.27"},
                                                                          {"MapAtlas2", "1.04"},
                                                                          {"MapAtlas3", "1.04"},
                                                                          {"MapAtlas4", "1.03"},
                                                                          {"MapAtlas5", "1.03"},
                                                                          {"MapAtlas6", "1.03"}}};

// An index outside the list throws; a negative one turns into a huge number and throws as well.
const SharpAtlas& At(int index) { return atlases.at(static_cast<std::size_t>(index)); }

std::string AtlasFolder() { return Files::DataFolder() + "/atlases"; }
std::string IndexOf(int index) { return At(index).name + std::string("SHD"); }
// For the first atlas "AlreadyDownloadedGameAtlas_1.83".
std::string KeyOf(int index) { return Text("AlreadyDownloaded", At(index).name, "_", At(index).version); }

// An atlas is read from files, a page when something on it is first drawn.
bool Unpack(const AssetBundle& bundle) {
    // Stops at the first file that has a bad name or can't be written. Those before it stay on the
    // disk, but without the mark they don't count.
    return std::ranges::all_of(bundle.Files(), [](const auto& file) {
        return Files::IsPlainName(file.first) && Files::Write(Text(AtlasFolder(), "/", file.first), file.second);
    });
}

bool IsOnDisk(int index) {
    // The file names carry no version, so a file may be left from an older one. The mark tells the
    // version, the file that it is still there.
    return SHDLoader::HasAlreadyDownloadedAtlas(index) &&
           Files::Exists(Text(AtlasFolder(), "/", IndexOf(index), ".json"));
}

void ShowFrom(int index, const std::function<void(float)>& onProgress, const std::function<void(bool)>& then) {
    // An atlas that is on the disk but can't be loaded also ends the loop, and is fetched anew.
    while (index < SHDLoader::TOTAL_ASSET_BUNDLES && IsOnDisk(index) && Atlas::Load(AtlasFolder(), IndexOf(index)))
        ++index;
    constexpr float all = SHDLoader::TOTAL_ASSET_BUNDLES;
    onProgress(static_cast<float>(index) / all);
    if (index == SHDLoader::TOTAL_ASSET_BUNDLES) {
        NotificationCenter::Post(NotificationType::SHDAtlasesInitialisedFromCachedBundles);
        return then(true);
    }
    AssetBundleDownloadManager::Instance()->DownloadAssetBundle(
        SHDLoader::GetAssetBundleName(index),
        [=](float share) { onProgress((static_cast<float>(index) + share) / all); },
        [=](const AssetBundleRef& bundle) {
            if (!Unpack(*bundle) || !Atlas::Load(AtlasFolder(), IndexOf(index))) return then(false);
            // Only after unpacking and loading, so a bundle that failed halfway is fetched again
            // next time.
            SHDLoader::SetAlreadyDownloadedAtlas(index);
            // The callbacks were captured as copies, because the caller's may be gone by the time
            // a bundle arrives.
            ShowFrom(index + 1, onProgress, then);
        },
        [=] { then(false); });
}

}  // namespace

std::string SHDLoader::AtlasName(int index) { return At(index).name; }

// For the first atlas "SHD_GameAtlasSHD_1.83".
std::string SHDLoader::GetAssetBundleName(int index) { return Text("SHD_", At(index).name, "SHD_", At(index).version); }

bool SHDLoader::HasAlreadyDownloadedAtlas(int index) { return QXPrefs::GetInt(KeyOf(index)) == 1; }

void SHDLoader::SetAlreadyDownloadedAtlas(int index) {
    QXPrefs::SetInt(KeyOf(index), 1);
    QXPrefs::Save();
}

// Goes by the marks alone and doesn't look for the files.
bool SHDLoader::HasDownloadedAllAtlases() {
    return std::ranges::all_of(std::views::iota(0, TOTAL_ASSET_BUNDLES), HasAlreadyDownloadedAtlas);
}

void SHDLoader::ShowAll(std::function<void(float)> onProgress, std::function<void(bool)> then) {
    // ShowFrom calls both without asking, so empty ones are replaced by functions that do nothing.
    ShowFrom(
        0, onProgress ? onProgress : [](float) {}, then ? then : [](bool) {});
}
