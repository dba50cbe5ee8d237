/*
 * Takes channels, rate and length of an Ogg Vorbis file from known places in its first and last
 * page, without a decoder; what doesn't fit gives none, and SoundClip::Make then asks a
 * ClipReader.
 */
#include "engine/sound/ClipFacts.h"

#include <string_view>

std::optional<ClipFacts> ClipFacts::Read(std::span<const std::byte> file) {
    constexpr std::size_t pageHead = 28;
    constexpr std::string_view vorbis("\1vorbis\0\0\0\0", 11);
    // 28 + 11 + 5 = 44: byte 39 holds the channels, bytes 40 to 43 the rate.
    constexpr std::size_t end = pageHead + vorbis.size() + 5;  // of what is read of the first page
    const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
    const std::size_t lastPage = text.rfind("OggS");
    // Leaves 44 bytes from the last page on, so the reads below stay inside the file.
    if (!text.starts_with("OggS") || text.size() < lastPage + end) return {};
    if (text.substr(pageHead, vorbis.size()) != vorbis) return {};

    const auto number = [file](std::size_t place, std::size_t bytes) {
        // The lowest byte comes first: 44 AC 00 00 gives 0xAC44 = 44100.
        long long value = 0;
        while (bytes-- > 0) value = value << 8 | std::to_integer<long long>(file[place + bytes]);
        return value;
    };
    const long long channels = number(end - 5, 1);
    const long long rate = number(end - 4, 4);
    const long long samples = number(lastPage + 6, 8);
    const bool isPlayable = channels >= 1 && channels <= 2 && rate >= 1 && samples >= 1 && samples <= longest;
    if (!isPlayable || rate > 192'000) return {};
    return ClipFacts{static_cast<int>(channels), static_cast<int>(samples), static_cast<int>(rate)};
}
