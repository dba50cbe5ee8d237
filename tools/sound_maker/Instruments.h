// The instruments of the game's sounds, computed from a few numbers each.
#pragma once

#include <string_view>
#include <vector>

#include "Recipe.h"

constexpr int samplesPerSecond = 44100;

struct Stereo {
    std::vector<float> left;
    std::vector<float> right;

    void Add(std::size_t at, float value, float pan) {
        if (at >= left.size()) return;
        left[at] += value * (pan > 0 ? 1 - pan : 1);
        right[at] += value * (pan < 0 ? 1 + pan : 1);
    }
};

bool IsInstrument(std::string_view name);
void PlayNote(const Note& note, Stereo& out);
