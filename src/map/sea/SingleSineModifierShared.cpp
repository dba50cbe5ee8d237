/*
 * Bends a thin strip of 51 columns into a moving sine wave that is flat at both ends. OnStart
 * fills the mesh with corners and their opacity, and OnUpdate moves the corners up and down by the
 * heights of one of two waves. These waves are shared by all components in the program, and
 * whichever line asks first in a frame computes the heights for the others.
 */
#include "map/sea/SingleSineModifierShared.h"

#include <array>

#include "engine/draw/Mesh.h"
#include "engine/time/Clock.h"

REGISTER(SingleSineModifierShared);

namespace {

constexpr int columns = SingleSineModifierShared::NUM_OF_COLUMNS;

struct PhasorInfo {
    float phaseSpeed;
    float amplitude;
    float phaseOffset;
    float freq;
    float phase = 0;
    double lastTimeUpdated = -1;
    std::array<float, columns> rise{};

    // From nothing at the ends to the full height in the middle.
    void Update() {
        // The other lines on this wave come here in the same frame. Without this the phase would
        // move on once for each line, and more lines would mean faster ripples.
        if (lastTimeUpdated == Clock::Now()) return;
        lastTimeUpdated = Clock::Now();
        phase += phaseSpeed * Clock::Delta();
        constexpr int middle = (columns - 1) / 2;
        // The middle is column 25, so an amplitude of 0.0001 grows by 0.000004 a column, is full
        // at column 25 and back at nothing at column 50.
        const float amplitudeTaper = amplitude / middle;
        float currentAmplitude = 0;
        for (int c = 0; c < columns; ++c) {
            const float turn = freq * (phase + phaseOffset * static_cast<float>(c + 1));
            rise[static_cast<std::size_t>(c)] = currentAmplitude * std::sin(turn);
            currentAmplitude += c < middle ? amplitudeTaper : -amplitudeTaper;
        }
    }
};
std::array<PhasorInfo, 2> phasors{{{1, 0.0001f, 0.1f, 10}, {4, 0.0004f, 0.1f, 3}}};

constexpr float length = 0.04f;
constexpr float thickness = 0.0007f;

Vec2 RestPlace(int column, int row) {
    return {length * (static_cast<float>(column) / (columns - 1) - 0.5f), thickness * static_cast<float>(row)};
}

}  // namespace

void SingleSineModifierShared::Describe(Class<SingleSineModifierShared>& c) {
    c.Field("appearColumnIndex", &SingleSineModifierShared::appearColumnIndex);
    c.Field("startFadingColumnIndex", &SingleSineModifierShared::startFadingColumnIndex);
    c.Field("endFadingColumnIndex", &SingleSineModifierShared::endFadingColumnIndex);
    c.Field("phasorId", &SingleSineModifierShared::phasorId);
}

// With 10, 17 and 38 column 24 is 7 of 21 columns into the fade and gets two thirds of
// START_ALPHA, about 0.167. If the fade ends where it starts or before, the first two lines answer
// for every column and nothing is divided by zero.
float SingleSineModifierShared::AlphaOfColumn(int column) const {
    if (column < appearColumnIndex || column >= endFadingColumnIndex) return 0;
    if (column < startFadingColumnIndex) return START_ALPHA;
    const auto faded = static_cast<float>(column - startFadingColumnIndex);
    return START_ALPHA * (1 - faded / static_cast<float>(endFadingColumnIndex - startFadingColumnIndex));
}

void SingleSineModifierShared::OnStart() {
    mesh = Host().Get<Mesh>();
    // Column by column, both rows of each: OnUpdate reads the column and the row off the index, so
    // corner 7 is column 3, row 1. The mesh must hold no other corners.
    for (int c = 0; c < columns; ++c) {
        for (int r = 0; r < NUM_OF_ROWS; ++r) {
            mesh->corners.push_back({RestPlace(c, r), {0.5f, 0.5f}, Color{1, 1, 1, AlphaOfColumn(c)}});
        }
    }
}

void SingleSineModifierShared::OnUpdate() {
    // Any other number than 1 means the first wave, so the index stays within the two.
    PhasorInfo& wave = phasors[phasorId == 1 ? 1 : 0];
    wave.Update();
    auto& corners = mesh->corners;
    for (int i = 0; i < std::ssize(corners); ++i) {
        const int c = i / NUM_OF_ROWS;
        const Vec2 rest = RestPlace(c, i % NUM_OF_ROWS);
        corners[static_cast<std::size_t>(i)].position = rest + Vec2{0, wave.rise[static_cast<std::size_t>(c)]};
    }
}
