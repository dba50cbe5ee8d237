// Downloaded data kept as files, one for each item. Everything here runs as a routine of the owner, and ends with it.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

class Component;
class SoundClip;

namespace CacheUtils {

// A piece a frame, so that a large file doesn't hold one up. A file that is there already stays as it is and
// counts as written. False where the name leads elsewhere, space is short or the disk refuses: then there is no file.
void CacheToDisk(Component& owner, std::string bytes, std::string directoryPath, std::string filename,
                 std::function<void(bool)> onComplete = {});

// Without bytes or clip where the file is missing or can't be read.
void LoadFromCache(Component& owner, const std::string& directoryPath, const std::string& filename,
                   std::function<void(std::optional<std::string>)> onComplete);
void LoadFromCacheClip(Component& owner, const std::string& directoryPath, const std::string& filename,
                       std::function<void(std::shared_ptr<const SoundClip>)> onComplete);

}  // namespace CacheUtils
