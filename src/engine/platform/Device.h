// What the game asks of the device that it runs on.
#pragma once

#include <string>

namespace Device {

int MemoryInMegabytes();

// In the browser. Only pages of the web are opened; false where that isn't one, or no browser is there.
bool OpenPage(const std::string& url);

}  // namespace Device
