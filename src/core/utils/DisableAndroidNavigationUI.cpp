/*
 * Asks the window to hide the system bars whenever the component is enabled, focus changes or a
 * pause ends; where the system's description doesn't name Android 5 or later, the component
 * removes itself instead.
 */
#include "core/utils/DisableAndroidNavigationUI.h"

#include "engine/base/Log.h"
#include "engine/base/ParseNumber.h"
#include "engine/object/ClassInfo.h"
#include "engine/platform/Device.h"
#include "engine/platform/Window.h"

REGISTER(DisableAndroidNavigationUI);

void DisableAndroidNavigationUI::OnApplicationPause(bool isPaused) {
    if (!isPaused) DisableNavUI();
}

void DisableAndroidNavigationUI::DisableNavUI() {
    if (!IsImmersiveModeSupportedProperly(Device::OperatingSystem())) return Remove();
    Window::HideSystemBars();
}

bool DisableAndroidNavigationUI::IsImmersiveModeSupportedProperly(std::string_view system) {
    constexpr std::string_view android = "Android OS ";
    const std::size_t begin = system.find(android);
    if (begin == std::string_view::npos) return false;
    std::string_view version = system.substr(begin + android.size());
    const std::size_t blank = version.find(' ');
    if (blank == std::string_view::npos) return false;
    version = version.substr(0, blank);
    if (const std::size_t dot = version.find('.'); dot != std::string_view::npos) {
        // Keeps only major and minor, since a number has one dot: "8.1.0" becomes "8.1". Where
        // there is no second dot, find returns npos and "8.1" stays whole.
        version = version.substr(0, version.find('.', dot + 1));
    }
    Log::Info("Android version is ", version, " from string ", system);
    float number = 0;
    return ParseNumber(version, number) && number >= 5;
}
