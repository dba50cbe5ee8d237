/*
 * Measures saving when 1 or 20 of 2,000 stored values have changed. The store lies in a temporary
 * folder named after the process, and is filled and saved once before the timing.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Text.h"
#include "engine/storage/Preferences.h"

namespace {

// Runs within a frame, after every purchase and every level.
void SavePreferences(benchmark::State& state) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Text("storage_bench_", getpid());
    Preferences::Open(folder / "preferences.db");
    for (int i = 0; i < 2000; ++i) Preferences::SetInt(Text("level", i), i);
    Preferences::Save();
    int value = 0;
    for (auto _ : state) {
        // A new number each round, so that each save finds something changed.
        ++value;
        for (int i = 0; i < state.range(0); ++i) Preferences::SetInt(Text("level", i), value);
        Preferences::Save();
    }
    // The store is closed before its folder is deleted.
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
BENCHMARK(SavePreferences)->Name("save changed preferences")->Arg(1)->Arg(20)->Unit(benchmark::kMicrosecond);

}  // namespace
