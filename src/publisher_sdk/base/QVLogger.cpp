/*
 * Sends every line through Write, which puts it off to the dispatcher or filters it and adds the
 * time.
 */
#include "publisher_sdk/base/QVLogger.h"

#include "engine/base/Log.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/QVMainThreadDispatcher.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"

namespace Quorvane {
namespace {

enum class Heard { InSandbox, Always };

void Write(const std::string& message, Heard heard, QVLogger::When when) {
    if (when == QVLogger::When::Later) {
        return QVMainThreadDispatcher::Enqueue([message, heard] { Write(message, heard, QVLogger::When::Now); });
    }
    // Mode and time are those of the writing, not of the call, for a line that was put off.
    // Without a config the mode counts as sandbox, so warnings appear.
    if (message.empty() || (heard == Heard::InSandbox && !QuorvaneSDKConfig::IsSandbox())) return;
    Log::Info("[", Clock::RealNow(), "] ", message);
}

}  // namespace

void QVLogger::Log(const std::string& message, When when) { Write(message, Heard::InSandbox, when); }
void QVLogger::LogWarning(const std::string& message, When when) { Write(message, Heard::InSandbox, when); }
void QVLogger::LogError(const std::string& message, When when) { Write(message, Heard::Always, when); }

}  // namespace Quorvane
