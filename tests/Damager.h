// Damages bytes in ways that readers of files and downloads must survive. The sanitizers are the judges.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <iostream>
#include <random>
#include <vector>

using Bytes = std::vector<std::uint8_t>;

// Applies random damage to a copy of the bytes. All choices come from one generator, so the same
// seed gives the same damage only if the calls and their order stay the same too.
class Damager {
  public:
    explicit Damager(unsigned seed) : random(seed) {}

    Bytes Damage(Bytes bytes) {
        // One to four changes, each made to what the last one left. It ends early when no bytes
        // remain, as Below(0) would divide by zero.
        for (int i = 1 + Below(4); i > 0 && !bytes.empty(); --i) {
            const int place = Below(static_cast<int>(bytes.size()));
            switch (Below(6)) {
                case 0:
                    bytes[place] = static_cast<uint8_t>(random());
                    break;
                case 1:
                    // Flips exactly one bit, so the byte surely changes; a random byte may happen
                    // to equal the old one.
                    bytes[place] ^= static_cast<uint8_t>(1 << Below(8));
                    break;
                case 2:
                    // Keeps the bytes before `place`; at 0 nothing is left.
                    bytes.resize(place);
                    break;
                case 3:
                    bytes.insert(bytes.begin() + place, static_cast<uint8_t>(random()));
                    break;
                case 4:
                    bytes.erase(bytes.begin() + place);
                    break;
                default:
                    Repeat(bytes, place);
            }
        }
        return bytes;
    }
    int Below(int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); }

  private:
    void Repeat(Bytes& bytes, int place) {
        // Takes 1 to 40 bytes, but none past the end: from place 8 of 10 at most 2.
        const int end = std::min<int>(place + 1 + Below(40), static_cast<int>(bytes.size()));
        // A copy, because a vector must not be given a range of itself to insert.
        const Bytes part(bytes.begin() + place, bytes.begin() + end);
        bytes.insert(bytes.begin() + Below(static_cast<int>(bytes.size())), part.begin(), part.end());
    }
    std::mt19937 random;
};

// The same damage in every run. FUZZ_SECONDS=600 makes it go on for ten minutes, with other damage each time.
template <class Round>
void DamageManyTimes(int rounds, const Round& round) {
    const char* seconds = std::getenv("FUZZ_SECONDS");
    const unsigned seed = seconds ? std::random_device()() : 1;
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 0);
    // Flushed at once, so the seed can be read even if a round crashes.
    std::cout << "seed " << seed << std::endl;
    Damager damager(seed);
    // Without the variable the end has already passed, and `rounds` alone decides. With it, at
    // least that many rounds still run.
    for (int i = 0; i < rounds || std::chrono::steady_clock::now() < end; ++i) round(damager);
}
