/*
 * Reads and writes cache files as routines started on the owner, and reports the outcome through a
 * callback. A write first looks whether the file is there, then whether name and space allow it,
 * and only then opens it. A clip is loaded as plain bytes and turned into a sound in the callback
 * of that load.
 */
#include "core/net/CacheUtils.h"

#include <string_view>
#include <utility>

#include "engine/base/Log.h"
#include "engine/object/Component.h"
#include "engine/sound/SoundClip.h"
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

// Takes its strings by value: a coroutine lives on after the call that started it, and references
// could dangle after the first wait.
Routine Write(std::string bytes, std::string folder, std::string name, std::function<void(bool)> onComplete) {
    const std::string path = Text(folder, "/", name);
    // The name is checked before the disk is asked, so a file outside the folder never counts as
    // cached.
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
    // Empty data still passes once, with an empty piece. 25,000 bytes go out as 10,240, 10,240 and
    // 4,520, with a frame's wait after each.
    do {
        writer.Append(left.substr(0, bytesPerFrame));
        left.remove_prefix(std::min(left.size(), bytesPerFrame));
        co_await NextFrame();
    } while (!left.empty());
    onComplete(writer.Finish());
}

// In a later frame, as what comes from a server.
Routine Read(std::string folder, std::string name, std::function<void(std::optional<std::string>)> onComplete) {
    co_await NextFrame();
    onComplete(Files::IsPlainName(name) ? Files::Read(Text(folder, "/", name)) : std::nullopt);
}

}  // namespace

void CacheUtils::CacheToDisk(Component& owner, std::string bytes, std::string directoryPath, std::string filename,
                             std::function<void(bool)> onComplete) {
    // Calling an empty std::function throws, so a missing callback becomes one that does nothing.
    if (!onComplete) onComplete = [](bool) {};
    owner.Start(Write(std::move(bytes), std::move(directoryPath), std::move(filename), std::move(onComplete)));
}

void CacheUtils::LoadFromCache(Component& owner, const std::string& directoryPath, const std::string& filename,
                               std::function<void(std::optional<std::string>)> onComplete) {
    owner.Start(Read(directoryPath, filename, std::move(onComplete)));
}

void CacheUtils::LoadFromCacheClip(Component& owner, const std::string& directoryPath, const std::string& filename,
                                   std::function<void(std::shared_ptr<const SoundClip>)> onComplete) {
    LoadFromCache(owner, directoryPath, filename, [filename, onComplete](const std::optional<std::string>& held) {
        if (!held) return onComplete({});
        const auto* first = reinterpret_cast<const std::byte*>(held->data());
        onComplete(SoundClip::FromMemory({first, first + held->size()}, filename));
    });
}
