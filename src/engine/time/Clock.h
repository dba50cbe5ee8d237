// The one source of time. Tests, tools and fast runs drive it by hand.
#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

namespace Clock {

// Game time: stands still while paused and runs faster in fast-forward.
float Delta();
double Now();

// Real time: goes on while the game is paused.
float UnscaledDelta();
double RealNow();

using UtcTime = std::chrono::system_clock::time_point;
UtcTime Utc();
long long UtcSeconds();                                // since 1970
std::chrono::seconds LocalOffset(UtcTime at = Utc());  // local wall time = at + LocalOffset(at)

void LookUpTimeZone();  // the device may have travelled

// Time since the device was started, sleep included, which nobody can set. The name tells one start from another;
// it is empty where the device doesn't say.
std::string DeviceStart();
std::chrono::seconds SinceDeviceStart();

long long Frame();

// The time scale follows from the reasons that hold: the product of their scales, so that any pause stops the game.
// A reason held again takes the new scale.
void HoldScale(std::string_view reason, float scale);
void ReleaseScale(std::string_view reason);
float Scale();

// From here on time moves only with BeginFrame(seconds) and Advance(), on a device that has just been started. Without
// an offset the device's own time zone holds, summer time included.
void DriveByHand(UtcTime start = UtcTime(std::chrono::seconds(1'700'000'000)),
                 std::optional<std::chrono::seconds> localOffset = std::chrono::seconds(0));
void FollowSystem();
bool IsDriven();
void Advance(double realSeconds);  // real and wall time pass within a frame
void SetUtc(UtcTime now);          // what the player's wall clock shows, as if set by hand

// Called by the frame loop. A driven clock moves by `seconds`, the system's by what has passed.
void BeginFrame(double seconds = 1.0 / 30);

}  // namespace Clock
