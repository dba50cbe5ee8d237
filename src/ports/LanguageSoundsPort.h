// The downloaded clips of a language: letters, exclamations and whatever else it says its own way.
#pragma once

#include <functional>
#include <string>

#include "engine/sound/SoundClip.h"

// Gives a clip by its name, or none.
using ClipSource = std::function<ClipRef(const std::string& name)>;

struct LanguageSoundsPort {
    virtual ~LanguageSoundsPort() = default;
    virtual bool IsCached(const std::string& /*bundleId*/) const { return false; }
    virtual void Load(const std::string& /*bundleId*/, std::function<void(ClipSource)> /*onComplete*/,
                      std::function<void()> onError) {
        onError();
    }
};
