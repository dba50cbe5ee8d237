#include "engine/base/Guid.h"

#include <openssl/rand.h>

std::string NewGuid() {
    unsigned char bytes[16];
    RAND_bytes(bytes, sizeof bytes);
    bytes[6] = (bytes[6] & 0x0f) | 0x40;  // marks a random one
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(2 * sizeof bytes);
    for (const unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string NewGuidWithHyphens() {
    std::string text = NewGuid();
    for (const std::size_t place : {20, 16, 12, 8}) text.insert(place, 1, '-');
    return text;
}
