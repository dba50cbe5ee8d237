/*
 * Answers from a single State, which follows the system or, when driven by hand, holds the times
 * itself. BeginFrame fixes the deltas and game time for a whole frame, while RealNow and Utc go on
 * moving within it under the system clock. Switching modes replaces the State, so held scales, the
 * frame count and both running times begin anew.
 */
#include "engine/time/Clock.h"

#include <algorithm>
#include <ctime>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "engine/platform/Device.h"

namespace Clock {
namespace {

using Steady = std::chrono::steady_clock;

// After a stall (a debugger, a phone that slept) the game goes on where it was instead of leaping.
constexpr double longestFrame = 1.0 / 3;

struct ScaleReason {
    std::string name;
    float scale;
};

struct State {
    bool driven = false;
    Steady::time_point start = Steady::now();
    double drivenReal = 0;
    UtcTime drivenUtc;
    std::optional<std::chrono::seconds> drivenOffset;
    std::string drivenStart;
    double frameBegan = 0;
    float delta = 0;
    float unscaledDelta = 0;
    double now = 0;
    long long frame = 0;
    std::vector<ScaleReason> reasons;
};

State state;

}  // namespace

float Delta() { return state.delta; }
double Now() { return state.now; }
float UnscaledDelta() { return state.unscaledDelta; }
long long Frame() { return state.frame; }

double RealNow() {
    if (state.driven) return state.drivenReal;
    return std::chrono::duration<double>(Steady::now() - state.start).count();
}

// Rounds down before 1970 too: half a second before it gives -1, not 0.
long long UtcSeconds() { return std::chrono::floor<std::chrono::seconds>(Utc()).time_since_epoch().count(); }

UtcTime Utc() { return state.driven ? state.drivenUtc : std::chrono::system_clock::now(); }

std::chrono::seconds LocalOffset(UtcTime at) {
    if (state.drivenOffset) return *state.drivenOffset;
    const std::time_t moment = std::chrono::system_clock::to_time_t(at);
    std::tm local{};
    localtime_r(&moment, &local);
    return std::chrono::seconds(local.tm_gmtoff);
}

// localtime_r need not look up the zone again by itself, so LocalOffset could go on with the old
// one.
void LookUpTimeZone() { tzset(); }

std::string DeviceStart() { return state.driven ? state.drivenStart : Device::StartName(); }

std::chrono::seconds SinceDeviceStart() {
    return state.driven ? std::chrono::seconds(static_cast<long long>(state.drivenReal)) : Device::SinceStart();
}

void HoldScale(std::string_view reason, float scale) {
    const auto held = std::ranges::find(state.reasons, reason, &ScaleReason::name);
    if (held != state.reasons.end()) {
        held->scale = scale;
    } else {
        state.reasons.push_back({std::string(reason), scale});
    }
}

void ReleaseScale(std::string_view reason) {
    std::erase_if(state.reasons, [reason](const ScaleReason& held) { return held.name == reason; });
}

// Without reasons this is 1. Held scales of 2 and 0 give 0, and releasing the 0 brings back the 2.
float Scale() {
    float scale = 1;
    for (const ScaleReason& reason : state.reasons) scale *= reason.scale;
    return scale;
}

void DriveByHand(UtcTime start, std::optional<std::chrono::seconds> localOffset) {
    state = State{};
    state.driven = true;
    state.drivenUtc = start;
    state.drivenOffset = localOffset;
    // A random name, so that a newly driven device reads as another start.
    state.drivenStart = std::to_string(std::random_device()());
}

void FollowSystem() { state = State{}; }
bool IsDriven() { return state.driven; }

void Advance(double realSeconds) {
    state.drivenReal += realSeconds;
    state.drivenUtc += std::chrono::duration_cast<UtcTime::duration>(std::chrono::duration<double>(realSeconds));
}

// Leaves drivenReal alone, so SinceDeviceStart doesn't follow a changed wall clock.
void SetUtc(UtcTime now) { state.drivenUtc = now; }

void BeginFrame(double seconds) {
    if (state.driven) Advance(seconds);
    const double real = RealNow();
    // A driven frame takes `seconds` without a limit and leaves out what Advance added between
    // frames. With the system's clock a stall of 5 seconds counts as 1/3, though RealNow shows all
    // 5.
    const double passed = state.driven ? seconds : std::min(real - state.frameBegan, longestFrame);
    state.frameBegan = real;
    state.unscaledDelta = static_cast<float>(passed);
    state.delta = state.unscaledDelta * Scale();
    state.now += state.delta;
    ++state.frame;
}

}  // namespace Clock
