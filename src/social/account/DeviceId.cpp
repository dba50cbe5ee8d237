#include "social/account/DeviceId.h"

#include "core/prefs/QXPrefs.h"
#include "engine/base/Guid.h"
#include "publisher_sdk/vendors/NativeSupport.h"

// Whoever doesn't want to be known by advertisers has an id of zeros, the same as all others who don't: those would
// share one player.
std::string DeviceId() {
    const std::string phone = Quorvane::NativeSupport::Get().AdvertisingId().value_or("");
    if (phone.find_first_not_of("0-") != phone.npos) return phone;
    constexpr const char* key = "OwnDeviceId";
    if (!QXPrefs::HasKey(key)) {
        QXPrefs::SetString(key, NewGuidWithHyphens());
        QXPrefs::Save();
    }
    return QXPrefs::GetString(key);
}
