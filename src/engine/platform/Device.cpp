#include "engine/platform/Device.h"

#include <SDL.h>

#ifdef __ANDROID__
#include <sys/system_properties.h>
#endif

int Device::MemoryInMegabytes() { return SDL_GetSystemRAM(); }

std::string Device::OperatingSystem() {
#ifdef __ANDROID__
    char release[PROP_VALUE_MAX] = {};
    __system_property_get("ro.build.version.release", release);
    return std::string("Android OS ") + release + " / API-" + std::to_string(SDL_GetAndroidSDKVersion());
#else
    return SDL_GetPlatform();
#endif
}

bool Device::OpenPage(const std::string& url) {
    const bool isPage = url.starts_with("https://") || url.starts_with("http://");
    return isPage && SDL_OpenURL(url.c_str()) == 0;
}
