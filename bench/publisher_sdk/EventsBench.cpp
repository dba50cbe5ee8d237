#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Text.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "publisher_sdk/ConsentHelper.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/device/QVTimeKeeper.h"

namespace {

using namespace Quorvane;

// The states of a player in the middle of the game.
void FillStates() {
    for (const char* name : {"player", "inventory", "level_play", "lte", "ops", "attribution"}) {
        for (int i = 0; i < 15; ++i) QuorvaneSDK::States()[name].Set(Text(name, "_property_", i), i);
    }
}

// Argument 1: the player's state changes before each event, as the game's does.
void ReportEvent(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / Text("events_bench_", getpid());
    Files::SetDataFolder(folder);
    Preferences::Open(folder + "/preferences.db");
    ConsentHelper::Data().SetValue(true);
    QuorvaneSDK::Instance().SetPlayerID("a-player");
    QuorvaneSDK::States()["device"].Set("device_qvdid", "a-device");
    QVTimeKeeper::UpdateTimeDiff("1700000000000");
    FillStates();
    int number = 0;
    for (auto _ : state) {
        if (state.range(0)) QuorvaneSDK::States()["player"].Set("player_property_0", ++number);
        QuorvaneSDK::Analytics().TrackCustom("game_progress", {{"action", "Start"}, {"level", ++number}},
                                             {{"item", "lives", -1}});
        if (number % 8 < 2) {
            state.PauseTiming();
            RunFrame();
            state.ResumeTiming();
        }
    }
    World::Clear();
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
BENCHMARK(ReportEvent)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
