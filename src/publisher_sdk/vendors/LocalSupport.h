// Stands in for the publisher's library where there is no phone. What the device says of itself comes from
// assets/settings/LocalDevice.json.
#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/base/Json.h"
#include "publisher_sdk/vendors/NativeSupport.h"

namespace Quorvane {

class LocalSupport : public NativeSupport {
  public:
    LocalSupport();

    // Shows an alert and tells which button was taken. Without it each is answered with the first one.
    using Answer = std::function<void(bool isPositive)>;
    static inline std::function<void(const DialogConfig&, Answer)> showAlert;

    void SetSdkObjectReady() override {}
    void SetEngineReady() override {}
    std::optional<std::string> PackageName() override;
    std::optional<std::string> CompleteDeviceInfo() override;
    std::optional<std::string> AdvertisingId() override { return Value("advertisingId"); }
    std::string DeviceName() override { return Value("name"); }
    std::string DeviceModel() override { return Value("model"); }
    std::string MessagingToken() override { return Value("messagingToken"); }
    void ShowAlert(const DialogConfig& config) override;

    void SetNotificationsIcon(const std::string&) override {}
    void SetNotificationsSound(const std::string&) override {}
    void SetPushSound(const std::string&, const std::string&, const std::string&) override {}
    int ScheduleLocalNotification(const std::string& title, const std::string& message, int seconds) override;
    void ClearAllLocalNotifications() override {}
    void CancelAllLocalNotifications() override;
    void CancelLocalNotification(int id) override;

    int PermissionStatus(const std::string& permission) override;
    void RequestPermissions(const std::vector<std::string>& permissions) override;
    bool ShouldExplainPermission(const std::string&) override { return false; }
    void OpenAppSettings() override {}
    void Crash() override;

    // Those to come, as a small file in the private data folder shows them.
    static std::string NotificationsFile();

  private:
    std::string Value(const char* key) const;
    void SaveNotifications() const;

    Json device;
    Json notifications = Json::array();
    int lastNotification = 0;
};

}  // namespace Quorvane
