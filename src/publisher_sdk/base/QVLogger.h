// The library's own lines in the log. Outside sandbox mode only errors are written.
#pragma once

#include <string>

namespace Quorvane::QVLogger {

// Later: on the main thread, in the next frame.
enum class When { Now, Later };

void Log(const std::string& message, When when = When::Now);
void LogWarning(const std::string& message, When when = When::Now);
void LogError(const std::string& message, When when = When::Now);

}  // namespace Quorvane::QVLogger
