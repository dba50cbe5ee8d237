// The publisher's library for phones, which runs beside the game: what it is asked. It answers with messages by name to
// the object "QuorvaneSDK": SendToSdk("QVAlertCallback", "positive").
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Quorvane {

struct DialogConfig {
    std::string title;
    std::string message;
    std::string pos_btn_label = "Ok";  // empty: a plain question, answered with yes or no
    std::string neg_btn_label = {};    // empty: no such button
    bool isAwaited = false;            // the player has asked for what comes after it
};

class NativeSupport {
  public:
    // The one in use: that of the desk, unless another has been put in its place.
    static NativeSupport& Get();
    static void Use(NativeSupport* other);

    virtual ~NativeSupport() = default;
    virtual void SetSdkObjectReady() = 0;
    virtual void SetEngineReady() = 0;

    // None where the phone doesn't say.
    virtual std::optional<std::string> PackageName() = 0;
    virtual std::optional<std::string> CompleteDeviceInfo() = 0;  // JSON
    virtual std::optional<std::string> AdvertisingId() = 0;
    virtual std::string DeviceName() = 0;
    virtual std::string DeviceModel() = 0;
    virtual std::string MessagingToken() = 0;

    virtual void ShowAlert(const DialogConfig& config) = 0;

    virtual void SetNotificationsIcon(const std::string& resource) = 0;
    virtual void SetNotificationsSound(const std::string& resource) = 0;
    virtual void SetPushSound(const std::string& channelId, const std::string& channel,
                              const std::string& resource) = 0;
    virtual int ScheduleLocalNotification(const std::string& title, const std::string& message, int seconds) = 0;
    virtual void ClearAllLocalNotifications() = 0;   // those that are shown
    virtual void CancelAllLocalNotifications() = 0;  // those to come
    virtual void CancelLocalNotification(int id) = 0;

    virtual int PermissionStatus(const std::string& permission) = 0;
    virtual void RequestPermissions(const std::vector<std::string>& permissions) = 0;
    virtual bool ShouldExplainPermission(const std::string& permission) = 0;
    virtual void OpenAppSettings() = 0;

    virtual void Crash() = 0;  // to see whether crashes are reported
};

void SendToSdk(const std::string& handler, const std::string& text);
void SendToSdkLater(std::string handler, std::string text);  // as the real one, which never answers within the call

}  // namespace Quorvane
