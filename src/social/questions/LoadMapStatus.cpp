#include "social/questions/LoadMapStatus.h"

#include "engine/time/Clock.h"

namespace {

// Ticks of 100 ns since the year 1, on the wall clock: no page in between answers from its memory.
long long LocalTicks() {
    using Ticks = std::chrono::duration<long long, std::ratio<1, 10'000'000>>;
    constexpr long long until1970 = 621'355'968'000'000'000;
    return until1970 + std::chrono::floor<Ticks>((Clock::Utc() + Clock::LocalOffset()).time_since_epoch()).count();
}

}  // namespace

Question<std::string> LoadMapStatus(const std::string& userId, const std::string& friendIds) {
    return {.page = DbScript(Text("LoadMapStatus.php?t=", LocalTicks())),
            .fields = {{"userId", userId}, {"friendIds", friendIds}},
            .read = ReadText,
            .failureEvent = "LoadMapStatus error"};
}
