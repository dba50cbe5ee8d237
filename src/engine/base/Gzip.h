#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace Gzip {

std::string Compress(std::string_view bytes);

// None where that isn't a whole gzip stream, or where it holds more than allowed.
std::optional<std::string> Decompress(std::string_view bytes, std::size_t largest = 64 << 20);

}  // namespace Gzip
