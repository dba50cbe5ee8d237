// The device's own browser.
#pragma once

#include <string>

namespace Browser {

// Only pages of the web are opened. False where that isn't one, or no browser is there.
bool Open(const std::string& url);

}  // namespace Browser
