/*
 * Asks the phone for texts that may be missing; TextOrReport turns a missing one into an empty
 * text and a warning, so callers need no optional.
 */
#include "publisher_sdk/device/NativeUtils.h"

#include <optional>

#include "engine/net/Http.h"
#include "publisher_sdk/base/QVLogger.h"

namespace Quorvane {
namespace {

std::string TextOrReport(std::optional<std::string> answer, const std::string& what) {
    // Only a missing answer is logged; an empty one passes silently.
    if (!answer) QVLogger::LogWarning("Could not retrieve " + what);
    return answer.value_or("");
}

}  // namespace

std::string NativeUtils::GetCompleteAndroidDeviceInfo() {
    return TextOrReport(NativeSupport::Get().CompleteDeviceInfo(), "the device info");
}

std::string NativeUtils::GetBundleId(bool escape) {
    const std::string name = TextOrReport(NativeSupport::Get().PackageName(), "the package name");
    // Escaped for use inside a URL.
    return escape ? Http::Escape(name) : name;
}

std::string NativeUtils::GetGoogleAdvertisingIdSynchronous() {
    return TextOrReport(NativeSupport::Get().AdvertisingId(), "GAID");
}

}  // namespace Quorvane
