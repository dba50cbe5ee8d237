/*
 * Creates one object under the persistent root on first use and hangs the library's parts on it as
 * components, which the static getters reach through Instance(). OnCreate() adds the parts in
 * order of need, attaches the trackers and begins the session. Initialize() then reports the
 * launch, registers the device and starts a routine that waits for the registration where the
 * device has no id yet. SetPlayerID() hands one id to the services and completes the start; if no
 * player is named, the device's own id takes that place.
 */
#include "publisher_sdk/QuorvaneSDK.h"

#include <utility>

#include "engine/object/World.h"
#include "engine/storage/Preferences.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/device/AndroidPermissions.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/device/QVCopyQvdid.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/device/QVTimeKeeper.h"
#include "publisher_sdk/events/QVEventService.h"
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/fronts/AppInbox.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/fronts/DeepLinks.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "publisher_sdk/states/QVTechInfo.h"
#include "publisher_sdk/trackers/AttributionTracker.h"
#include "publisher_sdk/trackers/CrmTracker.h"
#include "publisher_sdk/trackers/ProductAnalyticsTracker.h"

namespace Quorvane {
namespace {

// Stored on players' devices, so the spelling has to stay: with another key, an installed game
// would count as launched for the first time again.
constexpr std::string_view launchedKey = "quorvane.sdk.game_previously_lanched";

}  // namespace

// Defined here because the header only declares BaseTracker, and the vector of unique_ptr needs
// the complete type to destroy its elements.
QuorvaneSDK::QuorvaneSDK() = default;
QuorvaneSDK::~QuorvaneSDK() = default;

QuorvaneSDK& QuorvaneSDK::Instance() {
    static Handle<QuorvaneSDK> instance;
    if (!instance) {
        instance = Object::Create("QuorvaneSDK", &World::PersistentRoot()).Add<QuorvaneSDK>();
        // Told after the handle is filled, so a call that comes back through Instance() finds this
        // object.
        NativeUtils::SdkObjectReady();
    }
    return *instance;
}

// Each part needs those before it: events carry times and states.
void QuorvaneSDK::OnCreate() {
    if (!QuorvaneSDKConfig::Find()) QuorvaneSDKConfig::LoadFromResources();
    // Read before anything here writes the key. Initialize() reports this value, even if someone
    // has called IsFirstLaunch() in the meantime and so used up its one true answer.
    isFirstLaunch = !Preferences::Has(launchedKey);
    Host().Add<QVTimeKeeper>();
    Host().Add<QVStateStore>();
    eventService = &Host().Add<QVEventService>();
    registration = &Host().Add<DeviceRegistration>();
    Host().Add<QVCopyQvdid>();
    Host().Add<QVTechInfo>();
    Host().Add<AndroidPermissions>();
    Host().Add<Campaigns>();
    Host().Add<DeepLinks>();
    Host().Add<AppInbox>();
    Host().Add<Advertising>();
    Host().Add<CustomerSupportManager>();
    Host().Add<Purchasing>();
    // Needs Campaigns and the event service from above, and comes before BeginSession() so that
    // the trackers are attached when the session begins.
    StartTrackers();
    eventService->BeginSession();
}

void QuorvaneSDK::StartTrackers() {
    trackers.push_back(std::make_unique<CrmTracker>(*Host().Get<Campaigns>()));
    trackers.push_back(std::make_unique<ProductAnalyticsTracker>(*this));
    for (const auto& tracker : trackers) tracker->Initialize(*eventService);
    auto calls = std::make_unique<AttributionTracker>(*this, *eventService);
    // The plain pointer is taken before the move, which leaves `calls` empty. The event service
    // owns the tracker from then on, and Initialize() runs once it is in place.
    attribution = calls.get();
    eventService->SetAttribution(std::move(calls));
    attribution->Initialize();
}

IAnalytics& QuorvaneSDK::Analytics() { return Instance().EventService(); }

QVStateStore& QuorvaneSDK::States() {
    // Called for its effect: it creates the object, and with it the store that Find() looks up.
    Instance();
    return *QVStateStore::Find();
}

Campaigns& QuorvaneSDK::Crm() { return *Instance().Host().Get<Campaigns>(); }
DeepLinks& QuorvaneSDK::Links() { return *Instance().Host().Get<DeepLinks>(); }
AttributionTracker& QuorvaneSDK::Attribution() { return *Instance().attribution; }
AppInbox& QuorvaneSDK::Inbox() { return *Instance().Host().Get<AppInbox>(); }
Purchasing& QuorvaneSDK::Shop() { return *Instance().Host().Get<Purchasing>(); }
Advertising& QuorvaneSDK::Ads() { return *Instance().Host().Get<Advertising>(); }
CustomerSupportManager& QuorvaneSDK::Support() { return *Instance().Host().Get<CustomerSupportManager>(); }

IOnce<RegistrationResponse>& QuorvaneSDK::OnDeviceRegistrationComplete() {
    return Instance().registration->OnComplete();
}

// The presence of the key counts, not its value. The first call writes and saves it at once and
// returns true; later calls, in later runs too, find it and return false.
bool QuorvaneSDK::IsFirstLaunch() {
    if (Preferences::Has(launchedKey)) return false;
    Preferences::SetInt(launchedKey, 1);
    Preferences::Save();
    return true;
}

// May be null. Nothing remembers a failed load, so each call tries again until a configuration is
// found.
const QuorvaneSDKConfig* QuorvaneSDK::AppConfig() {
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    return config ? config : QuorvaneSDKConfig::LoadFromResources();
}

std::string QuorvaneSDK::PlayerId() const { return TextOf(States().Value("user", "user_id")); }
std::string QuorvaneSDK::Qvdid() const { return QVDeviceInfo::Qvdid(); }
bool QuorvaneSDK::IsTestDevice() const { return QVDeviceInfo::IsTestDevice(); }

void QuorvaneSDK::Initialize() {
    // Only the first call gets through: the stage moves on before the work begins, so a call
    // during Starting returns as well. Without a configuration it stays at Created, and a later
    // call can try again.
    if (stage != Stage::Created) return;
    if (!AppConfig()) {
        QVLogger::LogError("SDK not configured - exiting Quorvane SDK init");
        return;
    }
    stage = Stage::Starting;
    eventService->TrackAppLaunch(isFirstLaunch);
    IsFirstLaunch();  // from now on it is not
    QVDeviceInfo::SetDeviceInfo();
    // On a first run nobody has named a player yet: the device's own id will do.
    States()["device"].HasChanged.Add([this](const QVDataState&) {
        // Acts only while no player id is stored. If the game has set "p7", changes of the device
        // state leave it alone.
        if (PlayerId().empty() && !Qvdid().empty()) SetPlayerID(Qvdid());
    });
    // Follows the handler above, so that a device id which the registration brings is noticed.
    RegisterDevice();
    Crm().InitializeCrm();
    Start(StartServices());
}

void QuorvaneSDK::RegisterDevice() { registration->RegisterDevice(); }

Routine QuorvaneSDK::StartServices() {
    if (SandboxMode()) {
        NativeUtils::ShowNativeAlert(
            {.title = "Sandbox Mode", .message = "Quorvane SDK is currently set to sandbox mode"});
    }
    // Waits for the registration to end, not for an id: one that ends without an id doesn't hold
    // up the start.
    if (Qvdid().empty()) co_await Until([this] { return !registration->IsPending(); });
    stage = Stage::Initialized;
    NativeUtils::EngineIsReady();
}

// The state is written first and fullyStarted completes last, so whoever waits for it finds the id
// stored and passed to the services. The id isn't compared with the old one; setting the same
// again repeats all steps.
void QuorvaneSDK::SetPlayerID(const std::string& playerId) {
    if (playerId.empty()) return QVLogger::LogError("playerId cannot be null");
    States()["user"].Set("user_id", playerId);
    Crm().SetCrmUserId(playerId);
    Ads().InitAds(playerId);
    Support().SetPlayerID(playerId);
    fullyStarted.Complete();
}

void QuorvaneSDK::ShowNativeAlert(const std::string& title, const std::string& message, const std::string& btnLabelA,
                                  const std::string& btnLabelB, std::function<void()> btnHandlerA,
                                  std::function<void()> btnHandlerB) {
    // Both handlers are stored before the box appears, so that an answer finds them.
    onAlertPositive = std::move(btnHandlerA);
    onAlertNegative = std::move(btnHandlerB);
    NativeUtils::ShowNativeAlert(
        {.title = title, .message = message, .pos_btn_label = btnLabelA, .neg_btn_label = btnLabelB});
}

void QuorvaneSDK::ShowNativeAlert(const std::string& title, const std::string& message, const std::string& btnLabel,
                                  std::function<void()> btnHandler) {
    // The empty second label and handler leave the negative side without an action.
    ShowNativeAlert(title, message, btnLabel, "", std::move(btnHandler), {});
}

// Any result other than "positive" picks the negative handler.
void QuorvaneSDK::QVAlertCallback(const std::string& dialogResult) {
    // Both are taken out before one runs. A handler may thus open another alert without losing its
    // new handlers, and a repeated answer finds nothing to call.
    const auto positive = std::exchange(onAlertPositive, {});
    const auto negative = std::exchange(onAlertNegative, {});
    const auto& handler = dialogResult == "positive" ? positive : negative;
    if (handler) handler();
}

}  // namespace Quorvane
