// Countdowns as players read them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace UIUtils {

// "01:02:05" for an hour, two minutes and five seconds, in every language. Below zero counts as zero.
std::string FormatTimerHMS(int totalSeconds);

// A time up to one day, then days. `dayKey`, for the last days, may be empty.
std::string FormatTimer(double seconds, std::string_view daysKey, std::string_view dayKey, bool fixArabic);
// Within the sentence of `prefixKey`, ready to show.
std::string FormatTimer(std::string_view prefixKey, double seconds, std::string_view daysKey, std::string_view dayKey);

}  // namespace UIUtils

// Counts down from a start by the device's clock.
class ClockTimer {
  public:
    // The start in ticks of 100 ns since the year 1, local time.
    ClockTimer(float totalTimeInMilliseconds, std::uint64_t timeRecord)
        : timeToReady(totalTimeInMilliseconds), lastTimeRecorded(timeRecord) {}

    void SetTotalTime(float milliseconds) { timeToReady = milliseconds; }
    void SetLastTickRecorded(std::uint64_t ticks) { lastTimeRecorded = ticks; }

    bool isTimeUp();
    std::string CountdownTimeInString();  // of the last isTimeUp
    static float CountdownTimeInSeconds(std::uint64_t startTicks, float totalMilliseconds);

    static std::uint64_t LocalTicks();

  private:
    float timeToReady;
    std::uint64_t lastTimeRecorded;
    float secondsLeft = 0;
};
