/*
 * Packs and unpacks whole gzip streams in memory with zlib. Compress works in one call on a buffer
 * of sufficient size, while Decompress goes piece by piece, as the unpacked size isn't known
 * beforehand.
 */
#include "engine/base/Gzip.h"

#include <zlib.h>

namespace {

// Adding 16 to the window bits tells zlib to use the gzip wrapper instead of its own.
constexpr int gzipFormat = 16 + MAX_WBITS;

// zlib's input pointer may lack const, though it just reads there.
Bytef* BytesOf(const char* text) { return reinterpret_cast<Bytef*>(const_cast<char*>(text)); }

}  // namespace

std::string Gzip::Compress(std::string_view bytes) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY);
    // The bound covers the worst case, so a single call with Z_FINISH can complete the stream.
    std::string packed(deflateBound(&stream, static_cast<uLong>(bytes.size())), '\0');
    stream.next_in = BytesOf(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = BytesOf(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> Gzip::Decompress(std::string_view bytes, std::size_t largest) {
    z_stream stream{};
    if (inflateInit2(&stream, gzipFormat) != Z_OK) return {};
    stream.next_in = BytesOf(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
    std::string unpacked;
    char part[1 << 14];
    int result = Z_OK;
    // The size is checked after each part of 16 KiB, so the text exceeds the limit by no more than
    // one part before the loop ends.
    while (result == Z_OK && unpacked.size() <= largest) {
        stream.next_out = BytesOf(part);
        stream.avail_out = sizeof part;
        result = inflate(&stream, Z_NO_FLUSH);
        unpacked.append(part, sizeof part - stream.avail_out);
    }
    inflateEnd(&stream);
    // Input that is cut short never reaches the stream's end, so it gives none.
    if (result != Z_STREAM_END || unpacked.size() > largest) return {};
    return unpacked;
}
