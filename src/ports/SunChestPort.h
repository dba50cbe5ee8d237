// The sun chest, which fills with each new star.
#pragma once

struct SunChestPort {
    virtual ~SunChestPort() = default;
    virtual void IncrementSunChestBy(int /*suns*/) {}
};
