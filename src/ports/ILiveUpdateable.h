// Takes a downloaded data file into use: levels, dictionaries, currency rates.
#pragma once

#include <cstdint>
#include <span>

class ILiveUpdateable {
  public:
    virtual ~ILiveUpdateable() = default;

    // Bytes that are damaged change nothing.
    virtual void UpdateFrom(std::span<const uint8_t> bytes) = 0;
};
