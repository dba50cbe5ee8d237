/*
 * Turns sound names into clips through a ClipSource, a function that looks either in the game's
 * folders or in a downloaded bundle; FindClips asks it without knowing which.
 */
#include "ui/sound/ClipFiles.h"

#include <cstring>
#include <filesystem>
#include <utility>

#include "core/downloads/AssetBundle.h"
#include "engine/base/Text.h"

std::vector<ClipRef> FindClips(const std::string& name, const ClipSource& source) {
    if (ClipRef only = source(name)) return {only};
    // Counts from 1, and a gap ends it: with NAME1 and NAME3 present, NAME3 is not found.
    std::vector<ClipRef> clips;
    while (ClipRef next = source(Text(name, clips.size() + 1))) clips.push_back(next);
    return clips;
}

ClipSource BuiltInClips(const std::string& language) {
    return [language](const std::string& name) -> ClipRef {
        for (const std::string& path :
             {Text("assets/sounds/", language, "/", name, ".ogg"), Text("assets/sounds/", name, ".ogg")}) {
            if (std::filesystem::exists(path)) return SoundClip::FromFile(path);
        }
        return nullptr;
    };
}

bool HasBuiltInClips(std::string_view language) {
    // With an error code, exists gives false on failure instead of throwing.
    std::error_code ignored;
    return std::filesystem::exists(Text("assets/sounds/", language), ignored);
}

ClipSource ClipsOf(std::shared_ptr<const AssetBundle> bundle) {
    // The source shares ownership of the bundle, which therefore lives at least as long as the
    // source does.
    return [bundle = std::move(bundle)](const std::string& name) -> ClipRef {
        const std::string_view file = bundle->Find(name + ".ogg");
        if (file.empty()) return nullptr;
        std::vector<std::byte> bytes(file.size());
        std::memcpy(bytes.data(), file.data(), file.size());
        return SoundClip::FromMemory(std::move(bytes), name);
    };
}

std::string LanguageBundleId(std::string_view language) { return Text("Languages_", language, "_1.01"); }
