// Knows of each file in a folder what the disk has for certain: its content when it was last synced. Names count at
// once. One file of a test program may include this: it stands between the program and the system.
#pragma once

#include <dlfcn.h>
#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <string>

class PowerCut {
  public:
    explicit PowerCut(std::filesystem::path watched) : folder(std::move(watched)) { watching = this; }
    ~PowerCut() { watching = nullptr; }
    PowerCut(const PowerCut&) = delete;
    PowerCut& operator=(const PowerCut&) = delete;

    using Files = std::map<std::string, std::string>;
    Files Left() {
        const std::scoped_lock lock(mutex);
        return synced;
    }
    // The next start finds this.
    void Leave(const Files& files) {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        for (const auto& [path, bytes] : files) std::ofstream(path, std::ios::binary) << bytes;
        const std::scoped_lock lock(mutex);
        synced = files;
    }

    static void OnSync(int file) {
        char path[4096];
        const ssize_t length = readlink(("/proc/self/fd/" + std::to_string(file)).c_str(), path, sizeof path);
        if (!watching || length <= 0) return;
        const std::string name(path, static_cast<std::size_t>(length));
        std::ifstream stream(name, std::ios::binary);
        if (!name.starts_with(watching->folder.string() + "/")) return;
        const std::scoped_lock lock(watching->mutex);
        watching->synced[name] = {std::istreambuf_iterator<char>(stream), {}};
    }
    static void OnRename(const std::string& from, const std::string& to) {
        if (!watching) return;
        const std::scoped_lock lock(watching->mutex);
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
    static inline PowerCut* watching = nullptr;
    const std::filesystem::path folder;
    std::mutex mutex;
    Files synced;
};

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
    if (result == 0) PowerCut::OnDelete(path);
    return result;
}
}
