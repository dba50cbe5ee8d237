#include "engine/platform/Device.h"

#include <SDL.h>

int Device::MemoryInMegabytes() { return SDL_GetSystemRAM(); }

bool Device::OpenPage(const std::string& url) {
    const bool isPage = url.starts_with("https://") || url.starts_with("http://");
    return isPage && SDL_OpenURL(url.c_str()) == 0;
}
