/*
 * Converts between bytes and Base64 text with OpenSSL's block functions, and corrects the lengths
 * around them.
 */
#include "engine/base/Base64.h"

#include <openssl/evp.h>

namespace {

unsigned char* BytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* BytesOf(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

}  // namespace

std::string Base64::Encode(std::string_view bytes) {
    // Each started group of three bytes takes four letters: 4 bytes need 8.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
    EVP_EncodeBlock(BytesOf(text), BytesOf(bytes), static_cast<int>(bytes.size()));
    text.pop_back();
    return text;
}

std::optional<std::string> Base64::Decode(std::string_view text) {
    // For text without other letters the search gives npos, and adding 1 wraps to 0.
    const std::size_t end = text.find_last_not_of('=') + 1;
    const std::size_t padding = text.size() - end;
    if (text.size() % 4 != 0 || padding > 2) return {};
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(BytesOf(bytes), BytesOf(text), static_cast<int>(text.size())) < 0) return {};
    // The library decodes padding as zero bytes: "TQ==" gives three, of which one is kept.
    bytes.resize(bytes.size() - padding);
    return bytes;
}
