// AssetBundles/Android/Languages_French_1.01.tar: all that lies in assets/sounds/French.
#include <filesystem>

#include "engine/storage/Files.h"
#include "tools/devserver/content/Content.h"

DevReply LanguageSounds(const DevRequest& request) {
    const std::string file = request.path.substr(request.path.rfind('/') + 1);
    // In "Languages_French_1.01.tar" the language begins at 10 and ends before the "_" at 16.
    // Without any "_" the sum wraps round to 0, and the test of the beginning below turns the name
    // away.
    const std::size_t begin = file.find('_') + 1;
    const std::string language = file.substr(begin, file.find('_', begin) - begin);
    const std::string folder = "assets/sounds/" + language;
    std::map<std::string, std::string> sounds;
    // The folder must exist before the loop, whose iterator throws otherwise. The empty map
    // becomes a 404.
    if (!file.starts_with("Languages_") || !Files::IsPlainName(language) || !Files::Exists(folder)) {
        return BundleReply(sounds);
    }
    for (const auto& clip : std::filesystem::directory_iterator(folder)) {
        if (clip.path().extension() == ".ogg") sounds[clip.path().filename()] = Files::Read(clip.path()).value_or("");
    }
    return BundleReply(sounds);
}
