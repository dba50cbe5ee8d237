#include "core/net/CacheUtils.h"

#include <string_view>
#include <utility>

#include "core/net/ConnectivityPollManager.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace {

constexpr std::size_t bytesPerFrame = 10240;

bool IsWritable(const std::string& folder, const std::string& name, std::size_t size) {
    if (!Files::IsPlainName(name)) {
        Log::Error("\"", name, "\" can't name a file of the cache");
        return false;
    }
    return Files::FreeSpace(folder) >= size;
}

Routine Write(std::string bytes, std::string folder, std::string name, std::function<void(bool)> onComplete) {
    const std::string path = Text(folder, "/", name);
    if (Files::IsPlainName(name) && Files::Exists(path)) {
        onComplete(true);
        co_return;
    }
    if (!IsWritable(folder, name, bytes.size())) {
        onComplete(false);
        co_return;
    }
    FileWriter writer(path);
    std::string_view left = bytes;
    do {
        writer.Append(left.substr(0, bytesPerFrame));
        left.remove_prefix(std::min(left.size(), bytesPerFrame));
        co_await NextFrame();
    } while (!left.empty());
    onComplete(writer.Finish());
}

// An address that leads nowhere where the name leaves the folder.
std::string UrlOf(const std::string& folder, const std::string& name) {
    return Files::IsPlainName(name) ? Http::FileUrl(Text(folder, "/", name)) : std::string();
}

}  // namespace

void CacheUtils::CacheToDisk(Component& owner, std::string bytes, std::string directoryPath, std::string filename,
                             std::function<void(bool)> onComplete) {
    if (!onComplete) onComplete = [](bool) {};
    owner.Start(Write(std::move(bytes), std::move(directoryPath), std::move(filename), std::move(onComplete)));
}

void CacheUtils::LoadFromCache(Component& owner, const std::string& directoryPath, const std::string& filename,
                               std::function<void(std::optional<std::string>)> onComplete) {
    ConnectivityPollManager::SendHttpMessageGet(
        UrlOf(directoryPath, filename), [onComplete](const HttpReply& reply) { onComplete(reply.body); },
        [onComplete](const HttpReply&) { onComplete({}); }, owner);
}

void CacheUtils::LoadFromCacheClip(Component& owner, const std::string& directoryPath, const std::string& filename,
                                   std::function<void(std::shared_ptr<const SoundClip>)> onComplete) {
    ConnectivityPollManager::SendHttpMessagClipGet(
        UrlOf(directoryPath, filename), onComplete, [onComplete](const HttpReply&) { onComplete({}); }, owner);
}
