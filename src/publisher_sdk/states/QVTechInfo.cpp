/*
 * Measures memory, response time and frame rate and writes them into the state "tech". OnStart
 * records the limits of the device once and starts a routine that measures again at intervals; a
 * pause adds the frame rate so far. The state store must exist before any of this runs.
 */
#include "publisher_sdk/states/QVTechInfo.h"

#include <cmath>

#include "engine/draw/Graphics.h"
#include "engine/platform/Device.h"
#include "engine/run/Application.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/ApiRequest.h"

namespace Quorvane {

int QVTechInfo::UsedMemory() { return Device::UsedMegabytes(); }

int QVTechInfo::AverageFPS() const {
    const double seconds = Clock::RealNow() - beginning;
    // The average since OnStart, not the current rate: 3600 frames in 60 s give 60. It is 0 while
    // no time has passed, which avoids a division by zero.
    return seconds > 0 ? static_cast<int>(std::lround(static_cast<double>(Clock::Frame() - firstFrame) / seconds)) : 0;
}

void QVTechInfo::OnStart() {
    beginning = Clock::RealNow();
    firstFrame = Clock::Frame();
    TechState().Set({{"tech_max_ram", Device::MemoryInMegabytes()},
                     {"tech_max_video", Graphics::MemoryInMegabytes()},
                     {"tech_fps_target", Application::framesPerSecond}},
                    QVDataState::Notice::Quiet);
    Measure();
    Start(Update());
}

void QVTechInfo::Measure() {
    TechState().Set({{"tech_qv_response_time", ApiRequest::LastQvResponseTime()}, {"tech_memory_used", UsedMemory()}},
                    QVDataState::Notice::Quiet);
}

// By now it says how the game has run.
void QVTechInfo::OnApplicationPause(bool isPaused) {
    // Not quiet, unlike the other writes, and only on the way into a pause.
    if (isPaused) TechState().Set("tech_fps_average", AverageFPS());
}

Routine QVTechInfo::Update() {
    while (true) {
        co_await RealSeconds(secondsBetweenUpdates);
        // Goes on waiting, so that measuring resumes once updatesNow is set again.
        if (!updatesNow) continue;
        Measure();
        TechState().Set({{"tech_fps_average", AverageFPS()}}, QVDataState::Notice::Quiet);
    }
}

}  // namespace Quorvane
