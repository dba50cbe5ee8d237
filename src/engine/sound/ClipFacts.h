// What a clip is like. For the files of this folder.
#pragma once

#include <cstddef>
#include <limits>
#include <optional>
#include <span>

struct ClipFacts {
    static constexpr long long longest = std::numeric_limits<int>::max() / 4;  // OpenAL counts bytes in an int

    int channels = 0;
    int samples = 0;  // of each loudspeaker
    int samplesPerSecond = 0;

    std::size_t Size() const { return static_cast<std::size_t>(samples) * static_cast<std::size_t>(channels); }

    // Of Ogg Vorbis, from its first and its last page: to open a clip builds all tables of its decoder, which takes
    // long. None where they don't tell.
    static std::optional<ClipFacts> Read(std::span<const std::byte> file);
};
