// Asks the player for what the phone guards. The answers come later, all at once.
#pragma once

#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/Subscribers.h"

namespace Quorvane {

// The numbers are those of Android's PackageManager, since Status() casts the raw number without a
// check.
enum class NativeAndroidPermissionStatus { PERMISSION_DENIED = -1, PERMISSION_GRANTED = 0 };

// GetAndroidPermissionStatus casts the phone's number straight to this type, so these values must
// stay equal to what the native side returns.
enum class AndroidPermissionStatusResponse {
    PLATFORM_NOT_SUPPORTED = -1,
    PERMISSION_RESPONSE_GRANTED = 0,
    PERMISSION_RESPONSE_PROVIDE_RATIONALE = 1,
    PERMISSION_RESPONSE_CAN_REQUEST = 2,
};

struct AndroidPermissionRequestResult {
    std::string Permission;
    // Kept as it was received; Status() gives it a name.
    int RawStatus = 0;
    // Worked out here, not sent by the phone: true only for a denied permission.
    bool NeverAskAgain = false;
    NativeAndroidPermissionStatus Status() const { return static_cast<NativeAndroidPermissionStatus>(RawStatus); }
};

class AndroidPermissions : public Component {
  public:
    static AndroidPermissionStatusResponse GetAndroidPermissionStatus(const std::string& permission);
    static void RequestAndroidPermissions(const std::vector<std::string>& permissions);
    static bool GetAndroidShouldShowPermissionRationale(const std::string& permission);
    static void GotoAndroidAppSettings();

    Subscribers<std::vector<AndroidPermissionRequestResult>> OnAndroidPermissionCallback;

    void QVAndroidPermissionCallback(const std::string& answers);  // from the phone
    static void Describe(Class<AndroidPermissions>& c) {
        // The phone's message is matched by this text, so it has to change together with the
        // sender's.
        c.Handler("QVAndroidPermissionCallback", &AndroidPermissions::QVAndroidPermissionCallback);
    }
};

}  // namespace Quorvane
