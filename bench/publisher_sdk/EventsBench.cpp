#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/Text.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/device/QVTimeKeeper.h"

namespace {

using namespace Quorvane;

// The states of a player in the middle of the game.
void FillStates() {
    for (const char* name : {"player", "inventory", "level_play", "lte", "ops", "attribution"}) {
        for (int i = 0; i < 15; ++i) QuorvaneSDK::States()[name].Set(Text(name, "_property_", i), i);
    }
}

// A game that has run for a while has memory at hand; new pages from the system cost more than the event.
void UseMemory() {
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    std::vector<std::string>(10'000, std::string(1500, ' '));
}

enum Kind { plain, withExchange, withNewState };

// On the main thread, until the event is safe from a crash.
void ReportEvent(benchmark::State& state, Kind kind) {
    const std::string folder = std::filesystem::temp_directory_path() / Text("events_bench_", getpid());
    Files::SetDataFolder(folder);
    Preferences::Open(folder + "/preferences.db");
    ConsentHelper::Data().SetValue(true);
    QuorvaneSDK::Instance().SetPlayerID("a-player");
    QuorvaneSDK::States()["device"].Set("device_qvdid", "a-device");
    QVTimeKeeper::UpdateTimeDiff("1700000000000");
    FillStates();
    UseMemory();
    const EconomyChange lifeLost = {{"item", "lives", -1}};
    int number = 0;
    for (auto _ : state) {
        ++number;
        if (kind == withNewState) QuorvaneSDK::States()["player"].Set("player_property_0", number);
        QuorvaneSDK::Analytics().TrackCustom("game_progress", {{"action", "Start"}, {"level", number}},
                                             kind == withExchange ? lifeLost : EconomyChange());
        if (number % 10 == 0) {
            state.PauseTiming();
            RunFrame();
            state.ResumeTiming();
        }
    }
    World::Clear();
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
BENCHMARK_CAPTURE(ReportEvent, plain, plain)->Unit(benchmark::kMicrosecond)->Iterations(2000);
BENCHMARK_CAPTURE(ReportEvent, with_exchange, withExchange)->Unit(benchmark::kMicrosecond)->Iterations(2000);
BENCHMARK_CAPTURE(ReportEvent, with_new_state, withNewState)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
