// Knows of each file in a folder what the disk has for certain: its content when it was last synced. Names count at
// once. One file of a test program may include this: it stands between the program and the system. Tests cut the power
// at some moments; POWER_CUTS=200 tries so many.
#pragma once

#include <dlfcn.h>
#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <string>

// The functions at the end of the file stand in front of the system's own and pass what they did
// to the static On... methods, which keep `synced` of the one living instance up to date. A test
// takes a state with Left() at some moment and later puts it on the disk with Leave(), as if the
// power had gone at that moment.
class PowerCut {
  public:
    // What lies there already is safe.
    explicit PowerCut(std::filesystem::path watched) : folder(std::move(watched)) {
        std::filesystem::create_directories(folder);
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.is_regular_file()) synced[entry.path()] = Read(entry.path());
        }
        // Set last: until then the hooks find null and return, so they can't touch `synced` while
        // it is filled here without the lock.
        watching = this;
    }
    ~PowerCut() { watching = nullptr; }
    PowerCut(const PowerCut&) = delete;
    PowerCut& operator=(const PowerCut&) = delete;

    // Unset, the test's own number stands; text that isn't a number gives 0 rounds.
    static int Rounds(int usual) {
        const char* asked = std::getenv("POWER_CUTS");
        return asked ? std::atoi(asked) : usual;
    }

    using Files = std::map<std::string, std::string>;
    Files Left() {
        const std::scoped_lock lock(mutex);
        return synced;
    }
    // The next start finds this.
    void Leave(const Files& files) {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        for (const auto& [path, bytes] : files) {
            std::filesystem::create_directories(std::filesystem::path(path).parent_path());
            std::ofstream(path, std::ios::binary) << bytes;
        }
        // Taken only after the files are written: deleting them may come through the hooks, which
        // take this same lock, and one thread can't take it twice. The assignment also overrides
        // whatever such calls erased.
        const std::scoped_lock lock(mutex);
        synced = files;
    }

    static void OnSync(int file) {
        char path[4096];
        // A sync knows just the descriptor, so its path comes from /proc. readlink adds no closing
        // zero, hence the length.
        const ssize_t length = readlink(("/proc/self/fd/" + std::to_string(file)).c_str(), path, sizeof path);
        if (!watching || length <= 0) return;
        const std::string name(path, static_cast<std::size_t>(length));
        // The slash keeps out neighbours: watching /tmp/a must not catch /tmp/ab/file.
        const bool isWatched = name.starts_with(watching->folder.string() + "/");
        // Folders are synced too and have no content to note. A file deleted while open is left
        // out as well, since its link no longer names an existing file.
        if (!isWatched || !std::filesystem::is_regular_file(name)) return;
        const std::string bytes = Read(name);
        const std::scoped_lock lock(watching->mutex);
        watching->synced[name] = bytes;
    }
    static void OnRename(const std::string& from, const std::string& to) {
        if (!watching) return;
        const std::scoped_lock lock(watching->mutex);
        // If "a.tmp" was synced as "new" and "a" as "old", renaming leaves "a" with "new". If
        // "a.tmp" was never synced, "a" is lost altogether, because the new name counts while its
        // content doesn't.
        auto moved = watching->synced.extract(from);
        watching->synced.erase(to);
        if (moved) watching->synced[to] = std::move(moved.mapped());
    }
    static void OnDelete(const std::string& path) {
        if (!watching) return;
        const std::scoped_lock lock(watching->mutex);
        watching->synced.erase(path);
    }

  private:
    static std::string Read(const std::filesystem::path& path) {
        std::ifstream stream(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }

    static inline PowerCut* watching = nullptr;
    const std::filesystem::path folder;
    std::mutex mutex;
    Files synced;
};

// RTLD_NEXT finds the definition that comes after the one in this program; a plain lookup could
// return the hook itself and call it without end. The first parameter just gives the type.
template <class Function>
Function* OfTheSystem(Function*, const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

extern "C" {
int fsync(int file) {
    static const auto real = OfTheSystem(&fsync, "fsync");
    const int result = real(file);
    PowerCut::OnSync(file);
    return result;
}
int fdatasync(int file) {
    static const auto real = OfTheSystem(&fdatasync, "fdatasync");
    const int result = real(file);
    PowerCut::OnSync(file);
    return result;
}
int rename(const char* from, const char* to) noexcept {
    static const auto real = OfTheSystem(&rename, "rename");
    const int result = real(from, to);
    if (result == 0) PowerCut::OnRename(from, to);
    return result;
}
int unlink(const char* path) noexcept {
    static const auto real = OfTheSystem(&unlink, "unlink");
    const int result = real(path);
    if (result == 0) PowerCut::OnDelete(path);
    return result;
}
int remove(const char* path) noexcept {
    static const auto real = OfTheSystem(&remove, "remove");
    const int result = real(path);
    // Should the system's call come through unlink above as well, erasing the path a second time
    // does nothing.
    if (result == 0) PowerCut::OnDelete(path);
    return result;
}
}
