#include "engine/run/Frame.h"

#include <array>
#include <vector>

#include "engine/net/Http.h"
#include "engine/object/World.h"
#include "engine/run/Scenes.h"
#include "engine/time/Clock.h"
#include "engine/time/RoutineRunner.h"

namespace {

std::array<std::vector<std::function<void()>>, 4> phases;

void Run(FramePhase phase) {
    for (const auto& step : phases[static_cast<std::size_t>(phase)]) step();
}

}  // namespace

void OnFrame(FramePhase phase, std::function<void()> step) {
    phases[static_cast<std::size_t>(phase)].push_back(std::move(step));
}

void ClearFrameSteps() { phases = {}; }

void RunFrame(double seconds) {
    Clock::BeginFrame(seconds);
    Run(FramePhase::Begin);
    World::RunStarts();  // of a scene that has just woken: all of it has started before anybody hears anything
    Run(FramePhase::Input);
    Http::Step();
    World::FixedUpdate(Clock::Delta());
    World::RunStarts();
    World::Update();
    RoutineRunner::Game().Step();
    Run(FramePhase::Animate);
    World::LateUpdate();
    Run(FramePhase::Draw);
    RoutineRunner::Game().EndFrame();
    Scenes::Step();
    World::DeleteDestroyed();
}
