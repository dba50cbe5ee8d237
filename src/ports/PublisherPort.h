// The publisher's client library. Without it the device has no number yet, and nobody helps.
#pragma once

#include <string>

struct PublisherPort {
    virtual ~PublisherPort() = default;
    virtual std::string DeviceId() const { return {}; }
    virtual bool HasHelpPages() const { return false; }  // ShowFeedbackDialog opens them
};
