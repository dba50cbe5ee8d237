#include "social/questions/LoadMapStatus.h"

#include "core/time/Ticks.h"
#include "engine/time/Clock.h"

// The time is there so that no page in between answers from its memory.
Question<std::string> LoadMapStatus(const std::string& userId, const std::string& friendIds) {
    const auto now = std::chrono::floor<Ticks::Length>(Clock::Utc() + Clock::LocalOffset());
    return {.page = DbScript(Text("LoadMapStatus.php?t=", Ticks::From(now))),
            .fields = {{"userId", userId}, {"friendIds", friendIds}},
            .read = ReadText,
            .failureEvent = "LoadMapStatus error"};
}
