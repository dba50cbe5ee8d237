// The publisher's client library. Without it the device has no number yet.
#pragma once

#include <string>

struct PublisherPort {
    virtual ~PublisherPort() = default;
    virtual std::string DeviceId() const { return {}; }
};
