/*
 * Finds the size of a picture from its first bytes without decoding it. ReadAny tells the format
 * by its signature and passes the bytes to the reader for that format, which picks the numbers
 * from their fixed places or, for JPEG, walks to them. Head checks each access, so cut or broken
 * data leads to a size of 0, and Read turns that into none.
 */
#include "engine/draw/PictureSize.h"

#include <algorithm>
#include <string_view>

namespace {

// Bytes past the end read as 0, which is no size.
class Head {
  public:
    explicit Head(std::span<const std::uint8_t> pictureBytes) : bytes(pictureBytes) {}

    int At(std::size_t place) const { return place < bytes.size() ? bytes[place] : 0; }
    int Big(std::size_t place) const { return At(place) << 8 | At(place + 1); }
    int Little(std::size_t place) const { return At(place + 1) << 8 | At(place); }
    bool Has(std::size_t place, std::string_view text) const {
        // The length comes first because subspan must not reach past the end.
        return place + text.size() <= bytes.size() &&
               std::ranges::equal(bytes.subspan(place, text.size()), text,
                                  [](std::uint8_t byte, char letter) { return byte == std::uint8_t(letter); });
    }
    std::size_t Size() const { return bytes.size(); }

  private:
    std::span<const std::uint8_t> bytes;
};

PictureSize ReadPng(const Head& head) {
    constexpr int tooLarge = 1 << 30;  // the upper halves are only used by absurd sizes
    // Width and height have four bytes each. A width of 70000 has a 1 in its upper half and is
    // reported as too large, so the caller's limit refuses it instead of seeing 4464.
    const bool isHuge = head.Big(16) || head.Big(20);
    return isHuge ? PictureSize{tooLarge, tooLarge} : PictureSize{head.Big(18), head.Big(22)};
}

// Segments follow each other up to the one that begins the frame.
PictureSize ReadJpeg(const Head& head) {
    // Behind the two bytes of the signature.
    std::size_t at = 2;
    while (at + 9 <= head.Size() && head.At(at) == 0xFF) {
        const int marker = head.At(at + 1);
        const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        // The height is stored before the width.
        if (isFrame) return {head.Big(at + 7), head.Big(at + 5)};
        const bool isFilling = marker == 0xFF;
        const bool isAlone = marker == 0x01 || (marker >= 0xD0 && marker <= 0xD8);
        // A segment's length counts its own two bytes but not the marker: one at 2 with length 16
        // is followed by the next at 20. Each step is at least 1, so the walk ends.
        at += isFilling ? 1 : isAlone ? 2 : 2 + static_cast<std::size_t>(head.Big(at + 2));
    }
    return {};
}

PictureSize ReadWebP(const Head& head) {
    constexpr int sizeBits = 0x3FFF;
    // The two bits above the 14 of the size hold a scaling hint and are masked out.
    if (head.Has(12, "VP8 ")) return {head.Little(26) & sizeBits, head.Little(28) & sizeBits};
    if (head.Has(12, "VP8L")) {
        // Two sizes of 14 bits follow each other here, each stored less one: 99 means 100.
        const int bits = head.Little(23) << 16 | head.Little(21);
        return {1 + (bits & sizeBits), 1 + (bits >> 14 & sizeBits)};
    }
    if (head.Has(12, "VP8X")) {
        // Three bytes for each side, lowest first, again less one.
        return {1 + (head.At(26) << 16 | head.Little(24)), 1 + (head.At(29) << 16 | head.Little(27))};
    }
    return {};
}

PictureSize ReadAny(const Head& head) {
    if (head.Has(0, "\x89PNG\r\n\x1A\n") && head.Has(12, "IHDR")) return ReadPng(head);
    if (head.Has(0, "\xFF\xD8")) return ReadJpeg(head);
    if (head.Has(0, "RIFF") && head.Has(8, "WEBP")) return ReadWebP(head);
    return {};
}

}  // namespace

std::optional<PictureSize> PictureSize::Read(std::span<const std::uint8_t> bytes) {
    const PictureSize size = ReadAny(Head(bytes));
    return size.width > 0 && size.height > 0 ? std::optional(size) : std::nullopt;
}
