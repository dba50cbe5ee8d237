/*
 * Registers the device in one coroutine: it waits for a network, posts the device's data wrapped
 * in Base64, and hands the answer to Succeed or Fail. An accepted id goes into the "device" state,
 * where QVDeviceInfo::Qvdid() finds it for the next registration. Two signals leave here
 * separately: isPending, which holds up the start, and complete, which is fulfilled on every way
 * out, with a response only where one could be decoded.
 */
#include "publisher_sdk/device/DeviceRegistration.h"

#include "engine/base/Base64.h"
#include "engine/base/Text.h"
#include "engine/net/Reachability.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {
namespace {

// Counted in waits of secondsBetweenTries: 2 × 5 = 10 seconds until the start goes on, 12 × 5 = 60
// until registration gives up.
constexpr int triesBeforeStart = 2;
constexpr int triesAltogether = 12;

RegistrationResponse ReadResponse(std::string_view json) {
    // Unreadable JSON becomes an empty record, hence a response without an id, which Succeed
    // doesn't accept.
    const QVRecord record = QVRecord::FromJson(json).value_or(QVRecord());
    return {.qvdid = TextOf(record.Get("qvdid")),
            .test_device = FlagOf(record.Get("test_device")).value_or(false),
            .message = TextOf(record.Get("message")),
            .error = TextOf(record.Get("error"))};
}

}  // namespace

RegistrationData RegistrationData::OfThisDevice() {
    return {.qvdid = QVDeviceInfo::Qvdid(),
            .primary_id = QVDeviceInfo::Gaid.empty() ? QVDeviceInfo::InstallId() : QVDeviceInfo::Gaid,
            .secondary_id = QVDeviceInfo::AndroidId,
            .device_name = QVDeviceInfo::DeviceName(),
            .device_model = QVDeviceInfo::DeviceModel()};
}

std::string RegistrationData::ToJson() const {
    return QVRecord{{"qvdid", qvdid},       {"primary_id", primary_id},   {"secondary_id", secondary_id},
                    {"platform", platform}, {"device_name", device_name}, {"device_model", device_model}}
        .ToJson();
}

std::string TransmitRegData::Wrap(std::string_view json) { return QVRecord{{"data", Base64::Encode(json)}}.ToJson(); }

std::string TransmitRegData::Unwrap(std::string_view envelope) {
    const auto record = QVRecord::FromJson(envelope);
    // A broken envelope and broken Base64 both end as an empty text, which Succeed reports as a
    // decoding error.
    return record ? Base64::Decode(TextOf(record->Get("data"))).value_or("") : "";
}

void DeviceRegistration::RegisterDevice() { Start(Register()); }

Routine DeviceRegistration::Register() {
    const RegistrationData data = RegistrationData::OfThisDevice();
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    // A copy, which stays valid through the waits below even if another configuration comes into
    // use.
    const std::string endpoint = config ? config->registrationEndpoint : "";
    // The first check comes before any wait, so with a network nothing is delayed. After the
    // twelfth wait the coroutine ends without checking again.
    for (int tries = 1; !Reachability::CanReach(endpoint); ++tries) {
        co_await Seconds(secondsBetweenTries);
        if (tries == triesBeforeStart) {
            QVLogger::LogWarning(
                "Device Registration connectivity timeout level 1 - continuing init without registration info");
            // Only releases the start; the loop goes on trying, and a later answer is still
            // accepted.
            isPending = false;
        } else if (tries == triesAltogether) {
            QVLogger::LogWarning(
                "Device Registration connectivity timeout level 2 - stopping registration attempts completely");
            complete.Complete();
            co_return;
        }
    }

    QVLogger::Log("Registering device with properties:\n" + data.ToJson());
    const auto answer = ApiRequest::Send(
        *this, {.url = endpoint, .post = TransmitRegData::Wrap(data.ToJson()), .longestSeconds = secondsForAnAnswer});
    // The lambda may refer to answer because the coroutine's frame keeps it alive across the wait.
    co_await Until([&answer] { return answer->Completed(); });
    // Cleared for success and failure alike, so a refused request can't hold up the start.
    isPending = false;
    answer->OnTrue([this](const std::string& body) { Succeed(body); });
    answer->OnFalse([this](const ApiError& error) { Fail(error); });
}

void DeviceRegistration::Succeed(const std::string& body) {
    const std::string json = TransmitRegData::Unwrap(body);
    if (json.empty()) {
        QVLogger::LogWarning("Error decoding device registration response: " + body);
        return complete.Complete();
    }
    QVLogger::Log("Registration JSON reponse:\n" + json);
    const RegistrationResponse response = ReadResponse(json);
    if (response.qvdid.empty()) {
        QVLogger::LogWarning("Returned QVDID is empty");
    } else {
        Accept(response);
    }
    // Comes after Accept, so those who hear of it already find the new id in the state. A response
    // without an id is passed on too, but changes no state.
    complete.Complete(response);
}

void DeviceRegistration::Fail(const ApiError& error) {
    QVLogger::LogWarning("Registration failed:\n" + error.Message);
    complete.Complete();
}

void DeviceRegistration::Accept(const RegistrationResponse& response) {
    QVStateStore& states = *QVStateStore::Find();
    states["device"].Set("device_qvdid", response.qvdid);
    states["device"].Set("device_is_test", response.test_device);
    states.SaveSoon();  // another id in the next run would be another device
    if (!response.message.empty()) QVLogger::Log("Registration message: " + response.message);
    if (!response.error.empty()) QVLogger::Log("Registration error: " + response.error);
    // In sandbox mode a test device is expected, so the alert is kept for production.
    if (response.test_device && !QuorvaneSDKConfig::IsSandbox()) {
        NativeUtils::ShowNativeAlert(
            {.title = "Test Device",
             .message = "This device is currently registered as a test device on Quorvane's system"});
    }
}

}  // namespace Quorvane
