#include "engine/base/Random.h"

#include <chrono>
#include <random>

namespace {

std::mt19937_64& Source() {
    static std::mt19937_64 source(
        static_cast<std::uint64_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return source;
}

}  // namespace

void Random::Seed(std::uint64_t seed) { Source().seed(seed); }

int Random::Below(int count) { return std::uniform_int_distribution(0, count - 1)(Source()); }

// 24 bits are all that a float between 0 and 1 holds evenly.
float Random::Value() { return static_cast<float>(Source()() >> 40) / static_cast<float>(1 << 24); }
