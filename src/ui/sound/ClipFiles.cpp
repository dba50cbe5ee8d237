#include "ui/sound/ClipFiles.h"

#include <filesystem>

#include "engine/base/Text.h"

std::vector<ClipRef> FindClips(const std::string& name, const ClipSource& source) {
    if (ClipRef only = source(name)) return {only};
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
