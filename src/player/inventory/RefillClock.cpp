/*
 * Gives the time as the moment the device started plus its running time since then. The
 * constructor works out that moment once for each device start and keeps it in the preferences, so
 * later runs of the game reuse it.
 */
#include "player/inventory/RefillClock.h"

#include "core/prefs/QXPrefs.h"
#include "core/prefs/SecureValue.h"
#include "engine/time/Clock.h"

namespace {

constexpr const char* startKey = "RefillClockStart";

UtcSeconds WallTime() { return std::chrono::floor<std::chrono::seconds>(Clock::Utc()); }

}  // namespace

RefillClock::RefillClock() {
    const std::string start = Clock::DeviceStart();
    followsWall = start.empty();
    if (followsWall) return;
    // Encoded like the times that it is compared with: never change the numbers.
    SecureLongValue startTime("RefillClockTime", 7919, 11);
    if (QXPrefs::GetString(startKey) != start || startTime.Value() <= 0) {
        const Preferences::Transaction together;
        // The wall time less the running time is the start: 10:00 after two hours gives 8:00.
        startTime.SetValue((WallTime() - Clock::SinceDeviceStart()).time_since_epoch().count());
        QXPrefs::SetString(startKey, start);
    }
    deviceStart = UtcSeconds(std::chrono::seconds(startTime.Value()));
}

UtcSeconds RefillClock::Now() const { return followsWall ? WallTime() : deviceStart + Clock::SinceDeviceStart(); }
