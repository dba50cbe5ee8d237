// A draw that repeats: the same island looks the same at each visit.
#pragma once

class Chance {
  public:
    explicit Chance(int seed) : state(static_cast<unsigned>(seed) * 2654435761u + 97u) {}
    float Between(float low, float high) {
        state = state * 1664525u + 1013904223u;
        return low + (high - low) * static_cast<float>(state >> 8) / static_cast<float>(1u << 24);
    }
    int Below(int count) { return static_cast<int>(Between(0, static_cast<float>(count) - 0.001f)); }

  private:
    unsigned state;
};
