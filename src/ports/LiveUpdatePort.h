// Newer versions of data files, such as dictionaries. Offline the built-in ones stay.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "ports/ILiveUpdateable.h"

class Component;

struct LiveUpdateCheck {
    std::string name;
    std::string dataFormatVersion;
    int defaultLocalVersion = 0;
    std::function<void()> onUpdateStarted = {};
    std::function<void(float)> onUpdateProgress = {};
    std::function<void(bool)> onComplete = {};  // whether the consumer got data
};

struct LiveUpdatePort {
    virtual ~LiveUpdatePort() = default;
    virtual bool HasCachedDataUpdate(std::string_view /*name*/, std::string_view /*dataFormatVersion*/,
                                     int /*defaultLocalVersion*/) const {
        return false;
    }
    virtual int GetLocalDataVersion(std::string_view /*name*/, std::string_view /*dataFormatVersion*/,
                                    int defaultLocalVersion) const {
        return defaultLocalVersion;
    }
    // Runs as a routine of the owner.
    virtual void CheckForDataUpdate(Component& /*owner*/, ILiveUpdateable& /*consumer*/, LiveUpdateCheck check) {
        if (check.onComplete) check.onComplete(false);
    }
};
