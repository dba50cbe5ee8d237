// What a frame of a running level costs besides sending it to the graphics chip.
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/base/Random.h"
#include "engine/draw/Atlas.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/run/Frame.h"
#include "engine/run/Renderer.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "player/levels/LevelsManager.h"

namespace {

// Builds the managers and the level's view, launches a level and runs frames until the player may
// move. Benchmarks thus begin on a board that is ready for a swap.
class RunningLevel {
  public:
    RunningLevel() {
        Clock::DriveByHand();
        Atlas::LoadFolder();
        Window::SetSize({1080, 1920});
        Object& managers = Object::Create("managers");
        // The inventory reads its rules from the settings, so they come first.
        managers.Add<GameplaySettings>();
        managers.Add<InventoryManager>();
        for (const char* part : {"play/Level", "play/hud"}) Template::Make(part)->SetActive(true);
        LevelTemplate level = WithoutLesson(0);
        level.objectives[0].targetValue = 1000;  // it never ends
        LevelView::Current()->Launch({.level = &level, .language = "Arabic"});
        while (!Level().player.IsAwaited()) Frame();
    }
    ~RunningLevel() { World::Clear(); }

    // Lessons let the player do one thing only.
    static LevelTemplate WithoutLesson(int number) {
        // Works on a copy, so taking the lesson out leaves the manager's own level as it was.
        LevelTemplate level = LevelsManager::Instance().GetLevel(number);
        level.tutorial = nullptr;
        return level;
    }
    // Asked for anew at each use, because LevelsInARow replaces the running level.
    static TilePuzzleController& Level() { return *LevelView::Current()->Level(); }
    static void Frame() {
        RunFrame(1.0 / 60);
        // These two are called by hand after the frame, so particles and what is drawn follow the
        // state that the frame has just reached.
        ParticleSystem::StepAll();
        Renderer::GatherWorld();
    }
};

void Count(benchmark::State& state, long long allocationsBefore) {
    // Divided by the number of iterations: 300 allocations in 100 frames show as 3.
    state.counters["allocations/frame"] =
        benchmark::Counter(static_cast<double>(Allocations() - allocationsBefore), benchmark::Counter::kAvgIterations);
}

void BoardAtRest(benchmark::State& state) {
    RunningLevel level;
    // 600 frames are ten seconds of game time.
    for (int i = 0; i < 600; ++i) RunningLevel::Frame();  // until everybody has walked in
    const long long before = Allocations();
    for (auto _ : state) RunningLevel::Frame();
    Count(state, before);
}
BENCHMARK(BoardAtRest)->Unit(benchmark::kMicrosecond);

// Two super bombs sweep the whole board, over and over.
void SweepTheBoard() {
    TilePuzzleController& rules = RunningLevel::Level();
    // A new sweep starts only when the last one has played out. In between, a call just runs one
    // more frame.
    if (rules.player.IsAwaited()) {
        // Makes up for the move that the swap spends, so the level does not run out of them
        // however long this goes on.
        rules.progress.AddMoves(1);
        for (const int x : {3, 4})
            rules.ChangeTileTo(rules.grid.GetPlaceHolder({x, 3}), TileColor::Unset, TileMode::SuperBomb);
        // The bombs lie side by side at (3,3) and (4,3); swapping the first one step to the right
        // brings them together.
        rules.player.Swap({3, 3}, {1, 0});
    }
    RunningLevel::Frame();
}

void BusiestEffects(benchmark::State& state) {
    RunningLevel level;
    // Twenty seconds of sweeping come first, so that storage which grows with use has grown before
    // the count begins.
    for (int i = 0; i < 1200; ++i) SweepTheBoard();
    const long long before = Allocations();
    for (auto _ : state) SweepTheBoard();
    Count(state, before);
}
BENCHMARK(BusiestEffects)->Unit(benchmark::kMicrosecond)->Iterations(1200);

// Each level is played for a while and left, and all of them again: the second time nothing more may be kept.
void LevelsInARow(benchmark::State& state) {
    RunningLevel level;
    constexpr int warmUp = 25;
    long long before = 0;
    int played = 0;
    for (auto _ : state) {
        // The same level gets the same seed both times: round 30 repeats round 5, since 30 % 25 is
        // 5. Otherwise chance alone could change what is kept.
        Random::Seed(static_cast<std::uint64_t>(played % warmUp));
        // The view is given a pointer to this level, and Kill comes before it goes out of scope.
        const LevelTemplate next = RunningLevel::WithoutLesson(played % warmUp);
        LevelView::Current()->Launch({.level = &next, .language = "Arabic"});
        for (int i = 0; i < 600; ++i) SweepTheBoard();
        LevelView::Current()->Kill();
        // Two seconds for whatever is still ending after the level was left, or it would count as
        // kept.
        for (int i = 0; i < 120; ++i) RunningLevel::Frame();
        // Taken once, when the 25th level is played and cleared away, so what the first pass keeps
        // is not held against the second.
        if (++played == warmUp) before = LiveAllocations();
    }
    state.counters["allocations kept/level"] =
        static_cast<double>(LiveAllocations() - before) / static_cast<double>(played - warmUp);
}
// Twice warmUp, so each level comes exactly two times. Change both together: with 25 rounds or
// fewer the divisor above is no longer positive.
BENCHMARK(LevelsInARow)->Unit(benchmark::kMillisecond)->Iterations(50);

}  // namespace
