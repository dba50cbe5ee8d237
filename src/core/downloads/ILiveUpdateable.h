// Takes a downloaded data file into use: levels, dictionaries, currency rates.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

class ILiveUpdateable {
  public:
    virtual ~ILiveUpdateable() = default;

    // Hears, at once or in a later frame, whether the bytes could be used. A file that can't must never be kept.
    using Taken = std::function<void(bool isInUse)>;

    // Bytes that are damaged change nothing.
    virtual void UpdateFrom(std::span<const uint8_t> bytes, Taken taken) = 0;
};
