// Frames until something has come that takes its own time, whatever the driven clock shows: the answer of a server, a
// file that a worker reads. False: it doesn't come.
#pragma once

#include <unistd.h>

#include "engine/run/Frame.h"

template <class Condition>
bool FramesUntil(const Condition& hasCome, double frameSeconds = 0.01, unsigned pause = 500) {
    constexpr unsigned patience = 5'000'000;  // microseconds
    for (unsigned waited = 0; waited < patience && !hasCome(); waited += pause) {
        RunFrame(frameSeconds);
        usleep(pause);
    }
    return hasCome();
}
