// What the game asks of the device that it runs on.
#pragma once

#include <chrono>
#include <string>

namespace Device {

int MemoryInMegabytes();
int UsedMegabytes();  // by this program; 0 where the system doesn't say
// Such as "Linux", or "Android OS 8.1.0 / API-27".
std::string OperatingSystem();

// Names the last start of the device, and the time since then, its sleep included. Empty where it isn't told.
std::string StartName();
std::chrono::seconds SinceStart();

// In the browser, the app store or the mail program. False where the address leads elsewhere, or nothing is there to
// open it.
bool OpenPage(const std::string& url);

}  // namespace Device
