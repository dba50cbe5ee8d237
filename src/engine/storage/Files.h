// Files of the game's own. What is written stands beside its place until it is whole, and takes its name at once:
// whoever reads finds the old file or the new one, never a part.
#pragma once

#include <cstdint>
#include <cstdio>
#include <optional>
#include <string>
#include <string_view>

namespace Files {

// The private folder of this installation. Without a choice it is where the system keeps such data.
void SetDataFolder(std::string folder);
const std::string& DataFolder();

// What this process writes from now on is for its owner alone: it holds names, addresses and keys to accounts.
void WriteForOwnerOnly();

// One name within a folder: without separators, not "." or "..". Names from outside are checked with this.
bool IsPlainName(std::string_view name);

bool Exists(const std::string& path);
std::optional<std::string> Read(const std::string& path);  // of plain files: a device or a pipe may never end
// Makes the folders on the way. False where the disk refused: then the old file is still there.
bool Write(const std::string& path, std::string_view bytes);
void Delete(const std::string& path);
// What writers left in the folder and in those directly within it when the game was killed. Before anybody writes
// there.
void DeleteUnfinished(const std::string& folder);

// What can still be written in this folder, which need not exist yet.
std::uint64_t FreeSpace(const std::string& folder);

}  // namespace Files

// Writes a file in parts. Dropped before Finish, it leaves nothing behind.
class FileWriter {
  public:
    explicit FileWriter(std::string filePath);
    ~FileWriter();
    FileWriter(const FileWriter&) = delete;
    FileWriter& operator=(const FileWriter&) = delete;

    void Append(std::string_view bytes);
    // The file takes its name. False, with the reason in the log, where any step went wrong.
    bool Finish();

  private:
    void Close();

    std::string path;
    std::string unfinishedPath;
    std::FILE* file = nullptr;
    int failure = 0;  // errno of the first step that went wrong
};
