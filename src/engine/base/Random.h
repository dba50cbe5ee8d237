// The one unseeded source of chance. What must repeat has a generator of its own.
#pragma once

#include <cstdint>

namespace Random {

// From here on the draws repeat; without it they start from the clock.
void Seed(std::uint64_t seed);

int Below(int count);  // 0 to count - 1
float Value();         // 0 to 1, 1 exclusive
inline float Between(float low, float high) { return low + (high - low) * Value(); }

}  // namespace Random
