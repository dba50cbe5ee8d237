// The one unseeded source of chance. What must repeat has a generator of its own.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

namespace Random {

// From here on the draws repeat; without it they start from the clock.
void Seed(std::uint64_t seed);

int Below(int count);  // 0 to count - 1
float Value();         // 0 to 1, 1 exclusive
inline float Between(float low, float high) { return low + (high - low) * Value(); }
// The place of one of them, each as likely as it is heavy. Where nothing has a weight, the first.
std::size_t ByWeight(std::span<const int> weights);

}  // namespace Random
