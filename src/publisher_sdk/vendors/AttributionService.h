// The company that tells where players came from, and learns what they do later.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/net/Http.h"

class Component;

namespace Quorvane {

struct AttributionSetup {
    std::string appToken = {};
    bool isProduction = true;
    bool buffersEvents = true;
    bool logsAll = false;  // else only errors
};

struct AttributionEvent {
    std::string token;
    HttpFields parameters = {};  // for whoever it calls back, so their values are escaped as in an address
    double revenue = 0;
    std::string currency = {};  // empty: no revenue
    std::string transactionId = {};
};

// Where this player came from.
struct Attribution {
    std::string adid = {};
    std::string network = {};
    std::string adGroup = {};
    std::string campaign = {};
    std::string creative = {};
    std::string clickLabel = {};
    std::string trackerName = {};
    std::string trackerToken = {};  // may be a link into the game
};

class AttributionService {
  public:
    // That of the desk, unless another has been put in its place. Works as routines of the owner.
    static std::unique_ptr<AttributionService> Make(Component& owner);
    static inline std::function<std::unique_ptr<AttributionService>(Component& owner)> makeOther;

    virtual ~AttributionService() = default;

    // Never within a call.
    std::function<void(const Attribution&)> onChanged = [](const Attribution&) {};

    virtual void Start(const AttributionSetup& setup) = 0;
    virtual std::string DeviceId() const = 0;
    virtual void Track(const AttributionEvent& event) = 0;
};

}  // namespace Quorvane
