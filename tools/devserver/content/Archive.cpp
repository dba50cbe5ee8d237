/*
 * Packs named byte strings into an uncompressed tar archive in memory: a 512-byte header and
 * zero-padded data for each file, then two zero blocks that mark the end. An empty set of files
 * becomes a 404 instead of an empty archive.
 */
#include <cstdio>

#include "tools/devserver/content/Content.h"

namespace {

constexpr std::size_t blockSize = 512;

std::string Octal(std::size_t number, int digits) {
    char text[16];
    std::snprintf(text, sizeof text, "%0*zo", digits, number);
    return text;
}

// A file in the archive: its header, its bytes, and zeros up to the next block.
std::string Entry(const std::string& name, const std::string& bytes) {
    std::string header(blockSize, '\0');
    header.replace(0, name.size(), name);
    header.replace(100, 7, "0000644");
    header.replace(124, 11, Octal(bytes.size(), 11));
    header.replace(136, 11, Octal(0, 11));
    // The checksum is defined with its own field read as eight spaces, so they must stand here
    // before the sum is taken.
    header.replace(148, 8, "        ");
    header[156] = '0';
    header.replace(257, 8,
                   std::string("ustar\0"
                               "00",
                               8));
    std::size_t sum = 0;
    for (const char byte : header) sum += static_cast<unsigned char>(byte);
    header.replace(148, 7, Octal(sum, 6) + '\0');
    // 700 bytes get 324 zeros. The outer remainder turns a full 512 into 0, so data that ends on a
    // block gets none.
    return header + bytes + std::string((blockSize - bytes.size() % blockSize) % blockSize, '\0');
}

}  // namespace

DevReply BundleReply(const std::map<std::string, std::string>& files) {
    if (files.empty()) return {.status = 404, .body = "There is no such bundle"};
    std::string archive;
    for (const auto& [name, bytes] : files) archive += Entry(name, bytes);
    return {.type = "application/x-tar", .body = archive + std::string(2 * blockSize, '\0')};
}
