/*
 * Keeps one list of callbacks per phase and calls a phase's list on demand.
 */
#include "engine/time/FrameSteps.h"

#include <array>
#include <utility>
#include <vector>

static std::array<std::vector<std::function<void()>>, 4> phases;

void OnFrame(FramePhase phase, std::function<void()> step) {
    phases[static_cast<std::size_t>(phase)].push_back(std::move(step));
}

void RunFrameSteps(FramePhase phase) {
    // A step must not add to its own phase: the vector could move under this loop.
    for (const auto& step : phases[static_cast<std::size_t>(phase)]) step();
}

void ClearFrameSteps() { phases = {}; }
