// Newer levels, dictionaries and currency rates. The page Dictionaries/English/version_1.01.php tells the newest
// version for which Dictionaries/English/EnglishData_1.01_VERSION lies in the folder.
#include <algorithm>
#include <charconv>
#include <filesystem>

#include "engine/base/Text.h"
#include "tools/devserver/content/Content.h"

namespace {

// Of "EnglishData_1.01_9" with this format; 0 for another file.
int VersionOf(const std::string& file, const std::string& format) {
    // For "EnglishData_1.01_9" and the format "1.01" the mark is "Data_1.01_", and the 9 behind it
    // is read. Where no number follows, or one too large for an int, the version stays 0.
    const std::string mark = Text("Data_", format, "_");
    const std::size_t begin = file.find(mark);
    int version = 0;
    if (begin != file.npos) std::from_chars(file.data() + begin + mark.size(), file.data() + file.size(), version);
    return version;
}

DevReply Newest(const std::string& folder, const std::string& page) {
    constexpr std::string_view before = "/version_", after = ".php";
    const std::size_t at = page.rfind(before);
    // In "/Dictionaries/English/version_1.01.php" the mark begins at 21 and the path has 38
    // characters, so 38 - 4 - 21 - 9 = 4 are left: "1.01".
    const std::string format = page.substr(at + before.size(), page.size() - after.size() - at - before.size());
    int newest = 0;
    std::error_code missing;
    // With the error code a folder that can't be opened gives an empty loop instead of an
    // exception, and so the 404 below.
    for (const auto& file : std::filesystem::directory_iterator(folder + page.substr(0, at), missing)) {
        // Compared as numbers, so version 10 beats version 9.
        newest = std::max(newest, VersionOf(file.path().filename(), format));
    }
    if (newest == 0) return {.status = 404, .body = "There is no such data"};
    return {.type = "text/plain", .body = Text(newest, "\n")};
}

}  // namespace

void AddDataSets(DevServer& server, const std::string& folder) {
    for (const char* root : {"/Levels/", "/Dictionaries/", "/CurrencyConversions/"}) {
        server.Add(root, [folder](const DevRequest& request) {
            // Newest puts the path behind the folder without a check of its own, so this must come
            // first.
            if (request.path.find("..") != request.path.npos) return DevReply{.status = 404};
            const bool asksVersion =
                request.path.find("/version_") != request.path.npos && request.path.ends_with(".php");
            return asksVersion ? Newest(folder, request.path) : FileReply(folder, request.path.substr(1));
        });
    }
}
