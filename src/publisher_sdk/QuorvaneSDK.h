// The front door of the publisher's client library: one object that lives for the whole run.
//
//     QuorvaneSDK::Instance().Initialize();
//     QuorvaneSDK::Analytics().TrackCustom("game_progress", {{"action", "Start"}});
//     QuorvaneSDK::States()["user"].Set("user_language_code", "ar");
//     QuorvaneSDK::OnQuorvaneSDKFullyStarted().OnCompleted(WhileAlive(*this, [this] { LoadNews(); }));
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/Once.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/device/DeviceRegistration.h"
#include "publisher_sdk/events/IAnalytics.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {

class Advertising;
class AppInbox;
class AttributionTracker;
class BaseTracker;
class Campaigns;
class CustomerSupportManager;
class DeepLinks;
class Purchasing;
class QVEventService;

class QuorvaneSDK : public Component {
  public:
    static QuorvaneSDK& Instance();  // made on first use
    static IAnalytics& Analytics();
    static QVStateStore& States();
    static Campaigns& Crm();  // the makers' settings, messages and actions
    static DeepLinks& Links();
    static AppInbox& Inbox();
    static AttributionTracker& Attribution();  // events for the advertisers alone
    static Purchasing& Shop();
    static Advertising& Ads();
    static CustomerSupportManager& Support();

    // Complete with the first player id.
    static IOnce<>& OnQuorvaneSDKFullyStarted() { return Instance().fullyStarted; }
    static IOnce<RegistrationResponse>& OnDeviceRegistrationComplete();

    // True for whoever asks first after the installation, and for nobody else.
    static bool IsFirstLaunch();

    // Registers the device, tells of the launch, starts the services. Does nothing where that has happened.
    void Initialize();
    void RegisterDevice();  // once more
    // The player's id for all services. An empty one is refused.
    void SetPlayerID(const std::string& playerId);

    const QuorvaneSDKConfig* AppConfig();  // none where the game has none
    bool SandboxMode() { return !AppConfig() || AppConfig()->sandboxMode; }
    std::string PlayerId() const;
    std::string Qvdid() const;  // the device's id; empty until a server has given one
    bool IsTestDevice() const;
    QVEventService& EventService() { return *eventService; }

    // The phone's own message box. The second alert takes the place of one that is still unanswered.
    void ShowNativeAlert(const std::string& title, const std::string& message, const std::string& btnLabelA,
                         const std::string& btnLabelB, std::function<void()> btnHandlerA,
                         std::function<void()> btnHandlerB);
    void ShowNativeAlert(const std::string& title, const std::string& message, const std::string& btnLabel,
                         std::function<void()> btnHandler);
    void QVAlertCallback(const std::string& dialogResult);  // from the phone

    QuorvaneSDK();
    ~QuorvaneSDK() override;
    void OnCreate() override;
    static void Describe(Class<QuorvaneSDK>& c) { c.Handler("QVAlertCallback", &QuorvaneSDK::QVAlertCallback); }

  private:
    enum class Stage { Created, Starting, Initialized };

    Routine StartServices();
    void StartTrackers();

    Stage stage = Stage::Created;
    bool isFirstLaunch = false;  // settled once, whoever asks in between
    Once<> fullyStarted;
    QVEventService* eventService = nullptr;  // parts of the same object
    DeviceRegistration* registration = nullptr;
    std::vector<std::unique_ptr<BaseTracker>> trackers;
    AttributionTracker* attribution = nullptr;  // the event service keeps it
    std::function<void()> onAlertPositive;
    std::function<void()> onAlertNegative;
};

}  // namespace Quorvane
