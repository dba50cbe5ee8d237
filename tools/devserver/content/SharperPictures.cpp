// AssetBundles/Android/SHD_GameAtlasSHD_1.83.tar: one of the game's atlases, its pages as fine as they are drawn for
// the largest screens.
#include <filesystem>

#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/content/Content.h"

namespace {

namespace fs = std::filesystem;

// From the name in the address, without its "SHD", to the name with which the atlas' files in the
// art folder begin.
const std::map<std::string_view, std::string> atlases = {
    {"GameAtlas", "tiles"},        {"MapAtlas", "map"},           {"CompressedAtlas", "ui"},
    {"CompressedAtlas2", "icons"}, {"CompressedAtlas3", "story"}, {"AdditiveAtlas", "particles"},
    {"MapAtlas2", "scenery"},      {"MapAtlas3", "landmarks"},    {"MapAtlas4", "garden"},
    {"MapAtlas5", "harbour"},      {"MapAtlas6", "evening"}};

}  // namespace

DevReply SharperPictures(const DevRequest& request) {
    constexpr std::string_view before = "SHD_";
    // "SHD_GameAtlasSHD_1.83.tar" loses its first four characters here and all from the next
    // "SHD_" below, which leaves "GameAtlas".
    std::string_view name = std::string_view(request.path).substr(request.path.rfind('/') + 1 + before.size());
    name = name.substr(0, name.find(before));
    std::map<std::string, std::string> files;
    const auto known = atlases.find(name);
    if (known == atlases.end()) return BundleReply(files);
    const std::string& atlas = known->second;
    // The index takes the name that was asked for, while the pages below keep the atlas' own.
    files[std::string(name) + "SHD.json"] = Files::Read(Text(artFolder, "/", atlas, ".json")).value_or("");
    for (const auto& page : fs::directory_iterator(artFolder)) {
        const std::string file = page.path().filename();
        const std::string_view rest = file.starts_with(atlas) ? std::string_view(file).substr(atlas.size()) : "";
        if (!(rest.starts_with('@') || rest.starts_with('-')) || !rest.ends_with("@2x.webp")) continue;
        const std::string bytes = Files::Read(page.path()).value_or("");
        const std::string pageName = file.substr(0, file.find('@'));
        // The fine page goes in under both densities, so a reader that opens the "@1x" file gets
        // the same fine pixels.
        for (const char* density : {"@1x.webp", "@2x.webp"}) files[pageName + density] = bytes;
    }
    return BundleReply(files);
}
