/*
 * Draws random identifiers from a generator that each thread keeps for itself, so no lock is
 * needed. A fork copies that generator, so a counter raised in the child makes its threads seed
 * anew before they draw.
 */
#include "engine/base/Guid.h"

#include <pthread.h>

#include <atomic>
#include <random>
#include <utility>

namespace {

// A copy of the process must not go on where this one stands.
std::atomic<int> copies = 0;
// The variable exists for its initialiser, which registers the handler for the child process at
// start.
[[maybe_unused]] const int watching = pthread_atfork(nullptr, nullptr, [] { ++copies; });

std::mt19937_64 NewSource() {
    std::random_device device;
    std::seed_seq seed{device(), device(), device(), device(), device(), device(), device(), device()};
    return std::mt19937_64(seed);
}

std::mt19937_64& Randomness() {
    static thread_local std::mt19937_64 source = NewSource();
    static thread_local int madeFor = copies;
    // Stores the new count and compares the old one in a single step.
    if (std::exchange(madeFor, copies) != copies) source = NewSource();
    return source;
}

}  // namespace

std::string NewGuid() {
    std::string text(32, '0');
    std::mt19937_64& source = Randomness();
    for (std::size_t half = 0; half < text.size(); half += 16) {
        std::uint64_t bits = source();
        // Each digit takes four bits, so one draw of 64 fills 16 digits.
        for (std::size_t i = half; i < half + 16; ++i, bits >>= 4) text[i] = "0123456789abcdef"[bits & 15];
    }
    text[12] = '4';  // marks a random one
    // Two bits of this digit are fixed and two random, which leaves 8 to b.
    text[16] = "89ab"[source() & 3];
    return text;
}

std::string NewGuidWithHyphens() {
    std::string text = NewGuid();
    // From back to front, so an insertion doesn't shift the places still to come.
    for (const std::size_t place : {20, 16, 12, 8}) text.insert(place, 1, '-');
    return text;
}
