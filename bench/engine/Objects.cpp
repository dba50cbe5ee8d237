// What a frame costs when nothing happens but the steps of living components and waiting routines.
#include <benchmark/benchmark.h>

#include <memory>

#include "engine/object/ClassInfo.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "engine/time/Routine.h"

namespace {

class Ticker : public Component {
  public:
    int ticks = 0;
    // Counting gives the update something to do, however little.
    void OnUpdate() override { ++ticks; }
    // A billion seconds are over thirty years, so no routine comes to its end while frames are
    // measured.
    Routine WaitLong() { co_await Seconds(1e9); }
    static void Describe(Class<Ticker>&) {}
};
REGISTER(Ticker);

void Components5000WithRoutines10000(benchmark::State& state) {
    Clock::DriveByHand();
    for (int i = 0; i < 5000; ++i) {
        Ticker& ticker = Object::Create("ticker").Add<Ticker>();
        for (int routine = 0; routine < 2; ++routine) ticker.Start(ticker.WaitLong());
    }
    // What new components and routines do in their first frame is left out of the measurement.
    RunFrame();
    for (auto _ : state) RunFrame();
    World::Clear();
    // Time follows the system again for the benchmarks that run after this one in the same
    // program.
    Clock::FollowSystem();
}
BENCHMARK(Components5000WithRoutines10000)->Unit(benchmark::kMillisecond);

}  // namespace
