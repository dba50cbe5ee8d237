/*
 * Serves files from a folder and routes the content addresses to the functions that build their
 * replies. A name that is refused and a file that can't be read both end as the same 404.
 */
#include "tools/devserver/content/Content.h"

#include <string_view>

#include "engine/base/Text.h"
#include "engine/storage/Files.h"

DevReply FileReply(const std::string& folder, std::string_view name) {
    // Names with ".." could lead out of the folder.
    const auto bytes = name.find("..") == name.npos ? Files::Read(Text(folder, "/", name)) : std::nullopt;
    if (!bytes) return {.status = 404, .body = "There is no such file"};
    return {.type = "application/octet-stream", .body = *bytes};
}

void AddFiles(DevServer& server, const std::string& folder, const std::string& root) {
    server.Add(root, [folder, root](const DevRequest& request) {
        // Cutting the root leaves the name within the folder: "/AssetBundles/Music/a.ogg" gives
        // "a.ogg".
        return FileReply(folder, std::string_view(request.path).substr(root.size()));
    });
}

void AddContentPages(DevServer& server) {
    server.Add("/ping_do_not_delete.html", [](const DevRequest&) { return DevReply{.body = "ok"}; });
    AddFiles(server, "tools/devserver/music", "/AssetBundles/Music/");
    server.Add("/AssetBundles/Android/", [](const DevRequest& request) {
        // Two kinds of archive share this prefix, and only "/SHD_" in the path tells an atlas from
        // sounds.
        return request.path.find("/SHD_") == request.path.npos ? LanguageSounds(request) : SharperPictures(request);
    });
    server.Add("/pictures/", [](const DevRequest& request) {
        return PictureReply(request.path.substr(request.path.rfind('/') + 1));
    });
}
