/*
 * Draws from one generator that is made on first use and that Seed can restart.
 */
#include "engine/base/Random.h"

#include <algorithm>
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

// count must be at least 1, as the upper bound may not lie below 0.
int Random::Below(int count) { return std::uniform_int_distribution(0, count - 1)(Source()); }

std::size_t Random::ByWeight(std::span<const int> weights) {
    std::int64_t total = 0;
    for (const int weight : weights) total += std::max(weight, 0);
    // Weights 2, 0, 3 give a draw from 0 to 4: 0 and 1 fall on index 0, the others on index 2.
    std::int64_t draw = std::uniform_int_distribution<std::int64_t>(0, std::max<std::int64_t>(total, 1) - 1)(Source());
    for (std::size_t i = 0; i < weights.size(); ++i) {
        draw -= std::max(weights[i], 0);
        if (draw < 0) return i;
    }
    return 0;
}

// 24 bits are all that a float between 0 and 1 holds evenly.
float Random::Value() { return static_cast<float>(Source()() >> 40) / static_cast<float>(1 << 24); }
