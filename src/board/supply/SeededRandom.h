// Knuth's subtractive generator. A level's boards repeat only with exactly these numbers, on every device.
#pragma once

#include <array>
#include <cstdint>

class SeededRandom {
  public:
    explicit SeededRandom(int32_t seed);

    int Next(int min, int max);  // max exclusive; draws also when the two are equal
    int Next(int max) { return Next(0, max); }
    double Sample();  // 0 to 1, 1 exclusive

  private:
    std::array<int32_t, 56> state{};  // index 0 is not used
    int next = 0;
    int nextTap = 21;
};
