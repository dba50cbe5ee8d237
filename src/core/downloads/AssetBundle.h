// Files that travel together: a plain tar archive, made with `tar cf NAME.tar -C FOLDER .`
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

class AssetBundle {
  public:
    // None where a single byte of the frame is not as it must be, or the end is missing.
    static std::shared_ptr<const AssetBundle> Read(std::string bytes);

    // Empty where the bundle has no such file. Lives as long as the bundle.
    std::string_view Find(std::string_view name) const;

    using NamedFiles = std::map<std::string, std::string_view, std::less<>>;
    const NamedFiles& Files() const { return files; }

  private:
    std::string archive;
    NamedFiles files;  // within the archive
};
