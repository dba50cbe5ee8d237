/*
 * Hashes the values of a request's fields together with a key and gives SHA-1 as 40 lowercase hex
 * digits. RequestHash joins the text, Sha1 pads it to whole blocks of 64 bytes, and Mix works each
 * block into the digest. The digest goes from one block to the next, so blocks must be mixed in
 * the order of the text.
 */
#include "tools/devserver/gameserver/RequestHash.h"

#include <array>
#include <bit>
#include <cstdint>
#include <cstdio>

namespace {

using Digest = std::array<std::uint32_t, 5>;

// One block of 64 bytes, as FIPS 180-4 describes it.
void Mix(Digest& digest, const unsigned char* block) {
    std::array<std::uint32_t, 80> words;
    for (std::size_t i = 0; i < 80; ++i) {
        if (i < 16) {
            // The first byte is the highest on each platform: 61 62 63 80 becomes 0x61626380.
            words[i] = static_cast<std::uint32_t>(block[4 * i] << 24 | block[4 * i + 1] << 16 | block[4 * i + 2] << 8 |
                                                  block[4 * i + 3]);
        } else {
            words[i] = std::rotl(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);
        }
    }
    // Copies, because the digest from before this block is still needed for the sums at the end.
    auto [a, b, c, d, e] = digest;
    for (std::size_t i = 0; i < 80; ++i) {
        const std::uint32_t choice = i < 20   ? ((b & c) | (~b & d)) + 0x5a827999
                                     : i < 40 ? (b ^ c ^ d) + 0x6ed9eba1
                                     : i < 60 ? ((b & c) | (b & d) | (c & d)) + 0x8f1bbcdc
                                              : (b ^ c ^ d) + 0xca62c1d6;
        // Worked out before the letters move on, since it needs the old a and e.
        const std::uint32_t next = std::rotl(a, 5) + choice + e + words[i];
        e = d;
        d = c;
        c = std::rotl(b, 30);
        b = a;
        a = next;
    }
    digest = {digest[0] + a, digest[1] + b, digest[2] + c, digest[3] + d, digest[4] + e};
}

std::string Sha1(std::string text) {
    const std::uint64_t bits = text.size() * 8;
    // Three characters get this byte, 52 zeros and 8 bytes of length, 64 in all. With 56
    // characters the length no longer fits, and the padding runs on to 128.
    text += '\x80';
    while (text.size() % 64 != 56) text += '\0';
    for (int shift = 56; shift >= 0; shift -= 8) text += static_cast<char>(bits >> shift);
    Digest digest = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476, 0xc3d2e1f0};
    for (std::size_t at = 0; at < text.size(); at += 64) {
        Mix(digest, reinterpret_cast<const unsigned char*>(text.data()) + at);
    }
    // Five numbers of eight digits, and the closing zero.
    char written[41];
    std::snprintf(written, sizeof written, "%08x%08x%08x%08x%08x", digest[0], digest[1], digest[2], digest[3],
                  digest[4]);
    return written;
}

}  // namespace

std::string RequestHash(const HttpFields& fields, std::string_view key) {
    std::string text;
    for (const HttpField& field : fields) text += field.value;
    return Sha1(text += key);
}
