// How large a PNG, JPEG or WebP picture is, read from its head: a small file can hold more pixels than fit into memory.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

struct PictureSize {
    int width = 0;
    int height = 0;

    // None where the bytes are no such picture.
    static std::optional<PictureSize> Read(std::span<const std::uint8_t> bytes);
};
