// What thirty moving creatures cost the processor in one frame, gathering what is drawn included.
#include <benchmark/benchmark.h>

#include "creatures/Character.h"
#include "engine/draw/Atlas.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Frame.h"
#include "engine/run/Renderer.h"
#include "engine/time/Clock.h"

namespace {

void ThirtyDancingCreatures(benchmark::State& state) {
    // Time then moves by the sixtieth of a second that each RunFrame is given, however long the
    // frame really takes.
    Clock::DriveByHand();
    Window::Open({.title = "bench", .width = 1080, .height = 1920, .offscreen = true});
    Atlas::LoadFolder();
    // Both steps are hooked into the frame, so the one timed call covers animating as well as
    // gathering.
    OnFrame(FramePhase::Animate, Animation::StepAll);
    OnFrame(FramePhase::Draw, Renderer::GatherWorld);
    Object& shore = Object::Create("shore");
    for (int i = 0; i < 30; ++i) {
        Object& creature = *Template::Make("creatures/Creature", &shore);
        // Six to a row: creature 8 stands in column 2 of row 1, at (300, 250).
        creature.SetPosition({static_cast<float>(i % 6) * 150, static_cast<float>(i / 6) * 250});
        creature.SetActive(true);
        creature.Get<Character>()->Dance();
    }
    for (auto _ : state) RunFrame(1.0 / 60);
    state.counters["quads"] = static_cast<double>(Renderer::LastFrame().quads);
    // The world is emptied while the window is still open. The steps are removed too, or they
    // would run in the frames of later benchmarks.
    World::Clear();
    ClearFrameSteps();
    Window::Close();
}
BENCHMARK(ThirtyDancingCreatures)->Unit(benchmark::kMicrosecond);

}  // namespace
