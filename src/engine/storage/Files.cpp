/*
 * Puts a file in place by writing it beside its target and renaming it. FileWriter opens the
 * temporary file, keeps the first errno in failure while bytes are appended, and in Finish
 * flushes, syncs, closes and renames in that order; Files::Write runs the same steps in one call.
 * The filesystem calls take an error_code, so a disk error shows in a result or is passed over,
 * but isn't thrown.
 */
#include "engine/storage/Files.h"

#include <SDL.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <memory>
#include <system_error>
#include <utility>
#include <vector>

#include "engine/base/Log.h"

namespace {

std::string& ChosenFolder() {
    static std::string folder;
    return folder;
}

std::string SystemFolder() {
    const std::unique_ptr<char, decltype(&SDL_free)> folder(SDL_GetPrefPath(nullptr, "isles-of-letters"), SDL_free);
    // SDL's path ends in a separator, and parent_path takes off just that: "/home/a/isles/"
    // becomes "/home/a/isles".
    if (folder) return std::filesystem::path(folder.get()).parent_path();
    Log::Error("The system names no folder for private data: ", SDL_GetError());
    return ".";
}

constexpr const char* unfinishedEnding = ".part";

// Two writers of one file must not share what is unfinished.
std::string UnfinishedName(const std::string& path) {
    static std::atomic<int> count = 0;
    return Text(path, ".", getpid(), "-", ++count, unfinishedEnding);
}

// "name.PROCESS-COUNT.part": others have files that end in ".part", too.
bool IsUnfinishedName(const std::filesystem::path& path) {
    if (path.extension() != unfinishedEnding) return false;
    // For "a.txt.812-3.part" the stem is "a.txt.812-3" and numbers is ".812-3". The dash stands at
    // 4, and substr(1, 3) skips the dot and gives "812".
    const std::string numbers = path.stem().extension();
    const std::size_t dash = numbers.find('-');
    const auto isNumber = [](std::string_view text) {
        return !text.empty() && text.find_first_not_of("0123456789") == text.npos;
    };
    return dash != numbers.npos && isNumber(std::string_view(numbers).substr(1, dash - 1)) &&
           isNumber(std::string_view(numbers).substr(dash + 1));
}

}  // namespace

namespace Files {

void SetDataFolder(std::string folder) { ChosenFolder() = std::move(folder); }

const std::string& DataFolder() {
    if (ChosenFolder().empty()) ChosenFolder() = SystemFolder();
    return ChosenFolder();
}

void WriteForOwnerOnly() { umask(S_IRWXG | S_IRWXO); }

bool IsPlainName(std::string_view name) {
    // The length 4 is given because the view would otherwise end before the zero byte, and a name
    // with a zero inside would pass.
    constexpr std::string_view separators("/\\:\0", 4);
    return !name.empty() && name != "." && name != ".." && name.find_first_of(separators) == name.npos;
}

bool Exists(const std::string& path) {
    std::error_code ignored;
    return std::filesystem::exists(path, ignored);
}

std::optional<std::string> Read(const std::string& path) {
    std::error_code ignored;
    if (!std::filesystem::is_regular_file(path, ignored)) return {};
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(path.c_str(), "rb"), std::fclose);
    if (!file) return {};
    std::string bytes;
    char part[1 << 16];
    while (const std::size_t count = std::fread(part, 1, sizeof part, file.get())) bytes.append(part, count);
    // fread gives 0 both at the end and on an error; without this check a broken read would pass
    // for a whole file.
    if (std::ferror(file.get())) return {};
    return bytes;
}

bool Write(const std::string& path, std::string_view bytes) {
    FileWriter writer(path);
    writer.Append(bytes);
    return writer.Finish();
}

void Delete(const std::string& path) {
    std::error_code ignored;
    std::filesystem::remove(path, ignored);
}

void DeleteUnfinished(const std::string& folder) {
    // Gathered first and deleted later, so that the folders don't change under the iterator.
    std::vector<std::filesystem::path> unfinished;
    std::error_code ignored;
    std::filesystem::recursive_directory_iterator all(folder, ignored);
    for (; all != end(all); all.increment(ignored)) {
        if (all.depth() > 0) all.disable_recursion_pending();
        if (IsUnfinishedName(all->path())) unfinished.push_back(all->path());
    }
    for (const std::filesystem::path& path : unfinished) Delete(path);
}

std::uint64_t FreeSpace(const std::string& folder) {
    std::error_code error;
    // Climbs to the nearest folder that exists: with only "/a" there, "/a/b/c" ends at "/a". Each
    // call sets error anew, so the result depends on space alone.
    std::filesystem::path standing = std::filesystem::absolute(folder, error);
    while (!std::filesystem::exists(standing, error) && standing.has_relative_path()) standing = standing.parent_path();
    const std::filesystem::space_info space = std::filesystem::space(standing, error);
    return error ? 0 : space.available;
}

}  // namespace Files

FileWriter::FileWriter(std::string filePath) : path(std::move(filePath)), unfinishedPath(UnfinishedName(path)) {
    std::error_code ignored;  // then opening says why
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    file = std::fopen(unfinishedPath.c_str(), "wb");
    if (!file) failure = errno;
}

// An open file here means that Finish didn't run. After Finish file is null, and what was written
// stays.
FileWriter::~FileWriter() {
    if (!file) return;
    Close();
    Files::Delete(unfinishedPath);
}

void FileWriter::Append(std::string_view bytes) {
    if (failure || std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size()) return;
    failure = errno;
}

void FileWriter::Close() {
    // file is null before the result is looked at, since a stream can't be used again after
    // fclose, even a failed one.
    if (std::fclose(std::exchange(file, nullptr)) != 0 && !failure) failure = errno;
}

bool FileWriter::Finish() {
    // A second call finds no open file and only repeats the first result.
    if (file) {
        // The content must reach the disk before the name does, or a power cut leaves an empty file under it.
        if (!failure && (std::fflush(file) != 0 || fsync(fileno(file)) != 0)) failure = errno;
        Close();
        if (!failure && std::rename(unfinishedPath.c_str(), path.c_str()) != 0) failure = errno;
        if (failure) Files::Delete(unfinishedPath);
    }
    if (failure) Log::Error("File ", path, " was not written: ", std::strerror(failure));
    return !failure;
}
