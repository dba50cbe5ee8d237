// What the library asks of the phone. A call that fails gives an empty text and a line in the log.
#pragma once

#include <string>
#include <vector>

#include "publisher_sdk/vendors/NativeSupport.h"

namespace Quorvane::NativeUtils {

// QVDeviceInfo parses this and keeps its earlier values when that fails.
std::string GetCompleteAndroidDeviceInfo();  // JSON
std::string GetBundleId(bool escape = false);
// The caller waits for the answer. When it is empty, registration uses the installation's id
// instead.
std::string GetGoogleAdvertisingIdSynchronous();
// TestFlight belongs to Apple's platforms, so on Android the answer is fixed; it ends up in the
// state as game_is_testflight.
inline constexpr bool IsTestflightBuild() { return false; }

inline void SdkObjectReady() { NativeSupport::Get().SetSdkObjectReady(); }
inline void EngineIsReady() { NativeSupport::Get().SetEngineReady(); }
inline void ShowNativeAlert(const DialogConfig& config) { NativeSupport::Get().ShowAlert(config); }
// Handed on as the phone gives it, without the warning that the three functions at the top can
// log.
inline std::string GetMessagingToken() { return NativeSupport::Get().MessagingToken(); }
inline void ForceNativeException() { NativeSupport::Get().Crash(); }

inline void SetCustomNotificationIconResource(const std::string& name) {
    NativeSupport::Get().SetNotificationsIcon(name);
}
inline void SetCustomLocalNotificationSoundResource(const std::string& name) {
    NativeSupport::Get().SetNotificationsSound(name);
}
// From Android 8 on, a sound belongs to a notification channel, hence the channel's id and name
// beside that of the sound. Android doesn't let an app change the sound of a channel that already
// exists.
inline void SetCustomPushNotificationSoundResource(const std::string& channelId, const std::string& channelName,
                                                   const std::string& name) {
    NativeSupport::Get().SetPushSound(channelId, channelName, name);
}
// The delay is in seconds: 3600 is an hour.
inline int ScheduleLocalNotification(const std::string& title, const std::string& message, int delayInSeconds) {
    return NativeSupport::Get().ScheduleLocalNotification(title, message, delayInSeconds);
}
inline void ClearAllLocalNotifications() { NativeSupport::Get().ClearAllLocalNotifications(); }
inline void CancelAllLocalNotifications() { NativeSupport::Get().CancelAllLocalNotifications(); }
inline void CancelLocalNotification(int notifId) { NativeSupport::Get().CancelLocalNotification(notifId); }

}  // namespace Quorvane::NativeUtils
