// Registers this device with the publisher at every start, and learns its id. The game never waits long for that.
#pragma once

#include <string>
#include <string_view>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/ApiRequest.h"
#include "publisher_sdk/base/Once.h"

namespace Quorvane {

struct RegistrationData {
    std::string qvdid;         // empty on a first run
    std::string primary_id;    // the advertising id, or that of the installation
    std::string secondary_id;  // the phone's own
    std::string platform = "android";
    std::string device_name;
    std::string device_model;

    static RegistrationData OfThisDevice();
    std::string ToJson() const;
};

struct RegistrationResponse {
    std::string qvdid;
    bool test_device = false;
    std::string message;
    std::string error;
};

// What both sides wrap their JSON in: {"data": "<Base64>"}.
struct TransmitRegData {
    static std::string Wrap(std::string_view json);
    static std::string Unwrap(std::string_view envelope);  // empty where that isn't one
};

class DeviceRegistration : public Component {
  public:
    // Without a network the start waits for two of these, and registration gives up after twelve.
    static constexpr double secondsBetweenTries = 5;
    static inline int secondsForAnAnswer = 30;

    void RegisterDevice();
    // The start waits for as long.
    bool IsPending() const { return isPending; }

    // Without an id where no answer came that could be read.
    IOnce<RegistrationResponse>& OnComplete() { return complete; }

  private:
    Routine Register();
    void Succeed(const std::string& body);
    void Fail(const ApiError& error);
    void Accept(const RegistrationResponse& response);

    bool isPending = true;
    Once<RegistrationResponse> complete;
};

}  // namespace Quorvane
