/*
 * Unpacks blocks of bytes in which repeated parts are stored as copies of earlier output, and
 * wraps bytes in a block without packing them. Unpack checks the sizes in the header first, then
 * either takes the body as it is or has UnpackBody rebuild it item by item. Control words tell
 * single bytes from copies; level 3 gives the distance of a copy, level 1 a slot in a table that
 * is filled while the output grows. Whatever does not fit throws Damaged.
 */
#include "levels/CompressedBlock.h"

#include <algorithm>
#include <array>

namespace {

using CompressedBlock::Damaged;

constexpr std::uint8_t isCompressedFlag = 1;
constexpr std::uint8_t isLongFlag = 2;
constexpr std::uint8_t alwaysSetFlag = 64;

// No copy begins within the last bytes of the output.
constexpr std::size_t literalEnd = 10;

// Lowest byte first. Bytes past the end count as 0, so a short item at the very end can be read as
// a whole word before its real length is known.
std::uint32_t Read32(std::span<const std::uint8_t> bytes, std::size_t at) {
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < 4 && at + i < bytes.size(); ++i)
        value |= static_cast<std::uint32_t>(bytes[at + i]) << (8 * i);
    return value;
}

struct Header {
    bool isCompressed;
    int level;
    std::size_t headerSize;
    std::size_t packedSize;
    std::size_t unpackedSize;
};

// The short header holds flags and two sizes of one byte, the long one flags and two sizes of four
// bytes. The packed size includes the header.
Header ReadHeader(std::span<const std::uint8_t> bytes) {
    if (bytes.empty() || !(bytes[0] & alwaysSetFlag)) throw Damaged("not a packed block");
    const bool isLong = bytes[0] & isLongFlag;
    const std::size_t headerSize = isLong ? 9 : 3;
    if (bytes.size() < headerSize) throw Damaged("the block ends in its header");
    return {.isCompressed = (bytes[0] & isCompressedFlag) != 0,
            .level = bytes[0] >> 2 & 3,
            .headerSize = headerSize,
            .packedSize = isLong ? Read32(bytes, 1) : bytes[1],
            .unpackedSize = isLong ? Read32(bytes, 5) : bytes[2]};
}

struct Copy {
    std::size_t from;
    std::size_t length;
    std::size_t bytesUsed;
};

// The short form of copies in level 1 names places by what stands there.
class PlaceTable {
  public:
    explicit PlaceTable(const std::vector<std::uint8_t>& output) : out(output) { places.fill(none); }

    std::size_t At(std::size_t slot) const {
        if (places[slot] == none) throw Damaged("a copy from a place that was never written");
        return places[slot];
    }
    // Remembers all places before `end` whose three bytes are written.
    void EnterUpTo(std::size_t end) {
        // A place whose three bytes are not all written yet stays next and is entered by a later
        // call. A newer place replaces an older one in the same slot.
        for (; next < end && next + 3 <= out.size(); ++next) {
            const std::uint32_t x = out[next] | out[next + 1] << 8 | out[next + 2] << 16;
            // The bytes 1, 2, 3 make x = 0x030201; x >> 12 is 0x30, and the low 12 bits of the two
            // combined are slot 0x231.
            places[(x >> 12 ^ x) & 4095] = next;
        }
    }
    void SkipTo(std::size_t place) { next = place; }

  private:
    static constexpr std::size_t none = static_cast<std::size_t>(-1);
    const std::vector<std::uint8_t>& out;
    std::array<std::size_t, 4096> places;
    std::size_t next = 0;
};

// The lowest four bits hold the length less 2, so 1 means 3 bytes and 15 means 17. With 0 there, a
// third byte holds the whole length, which the caller still has to check.
Copy ReadLevel1(std::uint32_t v, const PlaceTable& places) {
    const std::size_t from = places.At(v >> 4 & 4095);
    const std::size_t length = v & 15;
    return length ? Copy{from, length + 2, 2} : Copy{from, v >> 16 & 255, 3};
}

// The lowest bits choose between five forms of one to four bytes. A first byte of 20 ends in 00,
// so it copies 3 bytes from 5 places back. In the form of three bytes the length bits can't be 0,
// because that pattern marks the form of four.
Copy ReadLevel3(std::uint32_t v, std::size_t written) {
    std::size_t distance;
    Copy copy{};
    if ((v & 3) == 0) {
        distance = v >> 2 & 63;
        copy = {0, 3, 1};
    } else if ((v & 3) == 1) {
        distance = v >> 2 & 16383;
        copy = {0, 3, 2};
    } else if ((v & 3) == 2) {
        distance = v >> 6 & 1023;
        copy = {0, (v >> 2 & 15) + 3, 2};
    } else if ((v & 127) != 3) {
        distance = v >> 7 & 131071;
        copy = {0, (v >> 2 & 31) + 2, 3};
    } else {
        distance = v >> 15;
        copy = {0, (v >> 7 & 255) + 3, 4};
    }
    if (distance == 0 || distance > written) throw Damaged("a copy from before the beginning");
    copy.from = written - distance;
    return copy;
}

std::vector<std::uint8_t> UnpackBody(std::span<const std::uint8_t> in, const Header& header) {
    std::vector<std::uint8_t> out;
    out.reserve(header.unpackedSize);
    PlaceTable places(out);
    // The min keeps an output of fewer than ten bytes from wrapping below 0; it then has no copies
    // at all.
    const std::size_t copiesEnd = header.unpackedSize - std::min(header.unpackedSize, literalEnd);
    std::size_t at = 0;
    std::uint32_t control = 1;  // the items that follow, lowest bit first; 1 means that the next word is due
    const auto need = [&](std::size_t count) {
        if (in.size() - at < count) throw Damaged("the block ends too early");
    };
    while (out.size() < header.unpackedSize) {
        const bool isEnd = out.size() >= copiesEnd;
        if (control == 1) {
            need(4);
            // Near the end the word is skipped but not used: the top bit alone stands for 31
            // single bytes, more than are left.
            control = isEnd ? 1u << 31 : Read32(in, at);
            // Shifting 0 never leads to 1, so no further word would ever be read.
            if (control == 0) throw Damaged("an empty control word");
            at += 4;
            continue;
        }
        const bool isCopy = !isEnd && (control & 1);
        control >>= 1;
        if (!isCopy) {
            need(1);
            out.push_back(in[at++]);
            if (header.level == 1) places.EnterUpTo(out.size());
            continue;
        }
        need(1);
        const std::uint32_t v = Read32(in, at);
        const Copy copy = header.level == 1 ? ReadLevel1(v, places) : ReadLevel3(v, out.size());
        need(copy.bytesUsed);
        at += copy.bytesUsed;
        // Together with the check of the distance or the slot, this keeps the output from growing
        // past its stated size.
        if (copy.length < 3 || copy.length > header.unpackedSize - out.size())
            throw Damaged("a copy of a wrong length");
        const std::size_t begin = out.size();
        // Byte by byte, since a copy may reach into what it is writing: distance 1 and length 3
        // repeat the last byte three times.
        for (std::size_t i = 0; i < copy.length; ++i) out.push_back(out[copy.from + i]);
        // Only the first place of a copy is entered, once its bytes are there; those inside it are
        // passed over. The slots must be filled in just this way, or later copies in level 1 would
        // point elsewhere.
        places.EnterUpTo(begin + 1);
        places.SkipTo(out.size());
    }
    return out;
}

}  // namespace

std::vector<std::uint8_t> CompressedBlock::Unpack(std::span<const std::uint8_t> packed, std::size_t largest) {
    const Header header = ReadHeader(packed);
    if (header.packedSize > packed.size() || header.packedSize < header.headerSize)
        throw Damaged("the block is cut off");
    // Comes before UnpackBody reserves memory for the size that the block claims.
    if (header.unpackedSize > largest) throw Damaged("the block is too large");
    const auto body = packed.subspan(header.headerSize, header.packedSize - header.headerSize);
    if (!header.isCompressed) {
        if (body.size() != header.unpackedSize) throw Damaged("the block's sizes contradict each other");
        return {body.begin(), body.end()};
    }
    if (header.level != 1 && header.level != 3) throw Damaged("packed in an unknown way");
    return UnpackBody(body, header);
}

// Always has the long header and level 3 without the packed flag. Five bytes become 78, then 14
// and 5 in four bytes each, then the bytes themselves.
std::vector<std::uint8_t> CompressedBlock::Store(std::span<const std::uint8_t> bytes) {
    std::vector<std::uint8_t> out{alwaysSetFlag | isLongFlag | 3 << 2};
    for (const std::size_t size : {bytes.size() + 9, bytes.size()}) {
        for (int shift = 0; shift < 32; shift += 8) out.push_back(static_cast<std::uint8_t>(size >> shift));
    }
    out.insert(out.end(), bytes.begin(), bytes.end());
    return out;
}
