#include "social/account/DeviceId.h"

#include "core/prefs/QXPrefs.h"
#include "publisher_sdk/device/QVDeviceInfo.h"

// Chosen once: a player who gives the phone another id stays the same one. Whoever doesn't want to be known by
// advertisers has an id of zeros, like all others who don't, and would share one player with them.
std::string DeviceId() {
    using Quorvane::QVDeviceInfo;
    constexpr const char* key = "DeviceIdForGameServer";
    if (!QXPrefs::HasKey(key)) {
        std::string id = QVDeviceInfo::InstallId();
        for (const std::string& given : {QVDeviceInfo::AndroidId, QVDeviceInfo::Gaid}) {
            if (given.find_first_not_of("0-") != given.npos) id = given;
        }
        QXPrefs::SetString(key, id);
        QXPrefs::Save();
    }
    return QXPrefs::GetString(key);
}
