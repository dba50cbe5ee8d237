/*
 * Takes a tar archive apart in memory. Read walks from header to header, checks each one and notes
 * where the file's content lies; Find then returns views into the archive, without copying.
 */
#include "core/downloads/AssetBundle.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <utility>

namespace {

constexpr std::size_t blockSize = 512;

// Numbers stand in octal digits, between blanks and zeros.
std::optional<std::size_t> NumberIn(std::string_view field) {
    // A field of blanks only becomes empty, which from_chars reports as an error, so the result is
    // none.
    field.remove_prefix(std::min(field.find_first_not_of(' '), field.size()));
    std::size_t number = 0;
    const auto [end, error] = std::from_chars(field.data(), field.data() + field.size(), number, 8);
    return error == std::errc() ? std::optional(number) : std::nullopt;
}

std::string_view TextIn(std::string_view field) { return field.substr(0, field.find('\0')); }

// The sum of the header's bytes, its own field counted as blanks.
bool IsSound(std::string_view header) {
    constexpr std::size_t at = 148, length = 8;
    // The field's eight bytes count as blanks: 8 * 32 = 256 to start with.
    std::size_t sum = length * ' ';
    for (std::size_t i = 0; i < header.size(); ++i) {
        if (i < at || i >= at + length) sum += static_cast<unsigned char>(header[i]);
    }
    return NumberIn(header.substr(at, length)) == sum;
}

}  // namespace

std::shared_ptr<const AssetBundle> AssetBundle::Read(std::string bytes) {
    const auto bundle = std::make_shared<AssetBundle>();
    bundle->archive = std::move(bytes);
    // Views are taken only after the bytes have moved into the bundle, which must keep them
    // unchanged.
    std::string_view rest = bundle->archive;
    while (rest.size() >= blockSize) {
        const std::string_view header = rest.substr(0, blockSize);
        if (header.find_first_not_of('\0') == header.npos) return bundle;  // an empty block ends the archive
        const auto size = NumberIn(header.substr(124, 12));
        rest.remove_prefix(blockSize);
        if (!IsSound(header) || !size || *size > rest.size()) return nullptr;
        const bool isFile = header[156] == '0' || header[156] == '\0';
        std::string_view name = TextIn(header.substr(0, 100));
        if (name.starts_with("./")) name.remove_prefix(2);
        // Where a name occurs twice, the later entry wins.
        if (isFile) bundle->files[std::string(name)] = rest.substr(0, *size);
        // Content fills whole blocks: 513 bytes take 1024, 512 take 512.
        rest.remove_prefix(std::min(rest.size(), (*size + blockSize - 1) / blockSize * blockSize));
    }
    // The data ran out before an empty block came, so the archive was cut off.
    return nullptr;
}

std::string_view AssetBundle::Find(std::string_view name) const {
    const auto found = files.find(name);
    return found == files.end() ? std::string_view() : found->second;
}
