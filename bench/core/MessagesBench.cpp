/*
 * Measures what posting one score costs with no listener, one or twenty. Each listener adds up
 * what it hears and takes itself off the list when it is destroyed.
 */
#include <benchmark/benchmark.h>

#include <vector>

#include "core/messages/NotificationCenter.h"

namespace {

struct Counter {
    ~Counter() { NotificationCenter::RemoveReceiver(this); }
    void Count(const Notification& note) { sum += note.Get<int>(); }
    long long sum = 0;
};

void PostToListeners(benchmark::State& state) {
    // Made at full size before anybody registers: the addresses are handed out below, so the
    // vector must not grow afterwards.
    std::vector<Counter> counters(static_cast<std::size_t>(state.range(0)));
    for (Counter& counter : counters)
        NotificationCenter::AddListener({&counter, &Counter::Count}, NotificationType::UpdatedScore);
    for (auto _ : state) NotificationCenter::Post(NotificationType::UpdatedScore, 10);
    benchmark::DoNotOptimize(counters.front().sum);
}
BENCHMARK(PostToListeners)->Arg(0)->Arg(1)->Arg(20);

}  // namespace
