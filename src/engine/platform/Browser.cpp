/*
 * Checks the start of the address, case included, before SDL opens it.
 */
#include "engine/platform/Browser.h"

#include <SDL.h>

bool Browser::Open(const std::string& url) {
    const bool isPage = url.starts_with("https://") || url.starts_with("http://");
    return isPage && SDL_OpenURL(url.c_str()) == 0;
}
