/*
 * Ties the device's own running count to UTC once per device start and keeps that moment in the
 * preferences. Now() adds the count to it. Without a device start to go by, it follows the wall
 * clock.
 */
#include "core/time/PlayerClock.h"

#include "core/prefs/QXPrefs.h"
#include "core/prefs/SecureValue.h"
#include "engine/time/Clock.h"

namespace {

constexpr const char* deviceStartKey = "RefillClockStart";

}  // namespace

PlayerClock::PlayerClock() {
    const std::string start = Clock::DeviceStart();
    followsWall = start.empty();
    if (followsWall) return;
    // Encoded like the times that it is compared with: never change the numbers.
    SecureLongValue startTime("RefillClockTime", 7919, 11);
    // While the start is the same, the stored moment stays, whatever the wall clock says since.
    if (QXPrefs::GetString(deviceStartKey) != start || startTime.Value() <= 0) {
        const Preferences::Transaction together;
        startTime.SetValue((NowUtc() - Clock::SinceDeviceStart()).time_since_epoch().count());
        QXPrefs::SetString(deviceStartKey, start);
    }
    deviceStart = Moment(std::chrono::seconds(startTime.Value()));
}

Moment PlayerClock::Now() const { return followsWall ? NowUtc() : deviceStart + Clock::SinceDeviceStart(); }
