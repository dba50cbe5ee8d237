// The packed blocks that dictionaries and level updates hold.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <vector>

namespace CompressedBlock {

// Says what is wrong with the bytes.
struct Damaged : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Nothing outside `packed` is read and no more than `largest` bytes come out, whatever the bytes say.
std::vector<std::uint8_t> Unpack(std::span<const std::uint8_t> packed, std::size_t largest);

// A block that holds the bytes as they are.
std::vector<std::uint8_t> Store(std::span<const std::uint8_t> bytes);

}  // namespace CompressedBlock
