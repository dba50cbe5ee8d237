/*
 * Answers questions about the device through SDL, system calls and files under /proc, mostly with
 * zero or an empty value where the platform lacks the source.
 */
#include "engine/platform/Device.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <ctime>
#include <fstream>

#ifdef __ANDROID__
#include <sys/system_properties.h>
#endif

int Device::MemoryInMegabytes() { return SDL_GetSystemRAM(); }

int Device::UsedMegabytes() {
    long long pages = 0;
#ifdef __linux__
    long long reserved = 0;
    // The second number counts the resident pages; the first is read only to get past it.
    std::ifstream("/proc/self/statm") >> reserved >> pages;
    pages *= sysconf(_SC_PAGESIZE);
#endif
    // Bytes to megabytes: 25600 pages of 4096 bytes give 100.
    return static_cast<int>(pages >> 20);
}

std::string Device::OperatingSystem() {
#ifdef __ANDROID__
    char release[PROP_VALUE_MAX] = {};
    __system_property_get("ro.build.version.release", release);
    return std::string("Android OS ") + release + " / API-" + std::to_string(SDL_GetAndroidSDKVersion());
#else
    return SDL_GetPlatform();
#endif
}

std::string Device::StartName() {
    // Read once and kept, as the kernel's boot id stays the same until the device restarts.
    static const std::string name = [] {
        std::string read;
#ifdef __linux__
        std::ifstream("/proc/sys/kernel/random/boot_id") >> read;
#endif
        return read;
    }();
    return name;
}

std::chrono::seconds Device::SinceStart() {
#ifdef __linux__
    timespec passed{};
    // This clock also counts the time that the device was suspended.
    clock_gettime(CLOCK_BOOTTIME, &passed);
    return std::chrono::seconds(passed.tv_sec);
#else
    return {};
#endif
}

bool Device::OpenPage(const std::string& url) {
    const bool isKnown = std::ranges::any_of(std::array{"https://", "http://", "market://", "mailto:"},
                                             [&url](const char* scheme) { return url.starts_with(scheme); });
    return isKnown && SDL_OpenURL(url.c_str()) == 0;
}
