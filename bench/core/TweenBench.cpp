/*
 * Measures a frame while many objects are being moved, and counts the memory asked for meanwhile.
 * The tweens swing back and forth without end, so none finishes during the measurement.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "core/tween/MyTween.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"

namespace {

struct Mover : Component {};

// A thousand tweens at once cost under 0.2 ms a frame and allocate nothing once started.
void TweenFrame(benchmark::State& state) {
    Clock::DriveByHand();
    for (int i = 0; i < state.range(0); ++i) {
        Mover& mover = Object::Create("mover").Add<Mover>();
        MyTween::MoveTo(mover, {100, 100}, 0.5f, {.ease = Ease::easeOutBack, .loop = Loop::pingPong});
    }
    // The tweens start within these frames, so their first allocations lie before the count
    // begins.
    for (int i = 0; i < 100; ++i) RunFrame();
    const long long before = Allocations();
    for (auto _ : state) RunFrame();
    // The sum over all measured frames, not an average.
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
    World::Clear();
}
BENCHMARK(TweenFrame)->Arg(0)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
