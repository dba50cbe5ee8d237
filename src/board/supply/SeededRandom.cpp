/*
 * Fills 55 numbers from the seed, mixes them in four rounds, and then makes each sample from the
 * difference of two of them. Sample writes its result back over the first of the two, so each draw
 * shapes later ones.
 */
#include "board/supply/SeededRandom.h"

#include <limits>

namespace {

constexpr int32_t modulus = std::numeric_limits<int32_t>::max();

// Seeds beyond the constant wrap around on the way.
int32_t Subtract(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
}
int32_t SubtractWithin(int32_t a, int32_t b) {
    const int32_t difference = Subtract(a, b);
    return difference < 0 ? Subtract(difference, -modulus) : difference;
}

}  // namespace

SeededRandom::SeededRandom(int32_t seed) {
    // The lowest int has no positive counterpart, so negating it would overflow.
    const int32_t magnitude = seed == std::numeric_limits<int32_t>::min() ? modulus : (seed < 0 ? -seed : seed);
    int32_t previous = 161803398 - magnitude;
    state[55] = previous;
    int32_t current = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so i from 1 to 54 reaches each of the places 1 to 54 once.
        int32_t& place = state[21 * i % 55];
        place = current;
        current = SubtractWithin(previous, current);
        previous = place;
    }
    for (int round = 0; round < 4; ++round) {
        for (int i = 1; i < 56; ++i) state[i] = SubtractWithin(state[i], state[1 + (i + 30) % 55]);
    }
}

double SeededRandom::Sample() {
    if (++next == 56) next = 1;
    if (++nextTap == 56) nextTap = 1;
    int32_t value = Subtract(state[next], state[nextTap]);
    // Keeps the result below 1.
    if (value == modulus) --value;
    if (value < 0) value = Subtract(value, -modulus);
    state[next] = value;
    return value * (1.0 / modulus);
}

int SeededRandom::Next(int min, int max) { return min + static_cast<int>(Sample() * (max - min)); }
