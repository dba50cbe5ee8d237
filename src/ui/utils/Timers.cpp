/*
 * Turns times into text and measures a countdown against the device's local clock. A ClockTimer
 * keeps the result of isTimeUp, which CountdownTimeInString then prints, so the question has to
 * come before the text.
 */
#include "ui/utils/Timers.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr double secondsPerDay = 86400;

}  // namespace

std::string UIUtils::FormatTimerHMS(int totalSeconds) {
    const int total = std::max(totalSeconds, 0);
    // Hours don't wrap at a day: 90,000 seconds give "25:00:00".
    return Text(TwoDigits(total / 3600), ":", TwoDigits(total / 60 % 60), ":", TwoDigits(total % 60));
}

std::string UIUtils::FormatTimer(double seconds, std::string_view daysKey, std::string_view dayKey, bool fixArabic) {
    const double days = seconds / secondsPerDay;
    // Exactly one day still shows as "24:00:00".
    if (days <= 1) return FormatTimerHMS(static_cast<int>(seconds));
    const bool isSoon = days <= 3;
    // More than one day and up to three count as 2, so 1.1 days show 2; beyond that whole days
    // count, and 3.5 show 3.
    const int shown = isSoon ? 2 : static_cast<int>(std::floor(days));
    const std::string_view key = isSoon && !dayKey.empty() ? dayKey : daysKey;
    return Format(CountedText(key, shown, fixArabic), {Text(shown)});
}

std::string UIUtils::FormatTimer(std::string_view prefixKey, double seconds, std::string_view daysKey,
                                 std::string_view dayKey) {
    const std::string format = Localization::Get(prefixKey, false);
    // The inner time is left unfixed, so that ArabicFix runs once, over the whole sentence.
    return StringExtension::ArabicFix(Format(format, {FormatTimer(seconds, daysKey, dayKey, false)}));
}

std::uint64_t ClockTimer::LocalTicks() {
    using namespace std::chrono;
    using Ticks = duration<std::int64_t, std::ratio<1, 10'000'000>>;
    constexpr std::int64_t ticksAt1970 = 621'355'968'000'000'000;
    return static_cast<std::uint64_t>(
        duration_cast<Ticks>((Clock::Utc() + Clock::LocalOffset()).time_since_epoch()).count() + ticksAt1970);
}

float ClockTimer::CountdownTimeInSeconds(std::uint64_t startTicks, float totalMilliseconds) {
    // 10,000 ticks make a millisecond. The difference is read as signed, so a start that lies
    // ahead lengthens the countdown instead of giving a huge elapsed time.
    const auto elapsed = static_cast<std::int64_t>(LocalTicks() - startTicks) / 10'000;
    return (totalMilliseconds - static_cast<float>(elapsed)) / 1000;
}

bool ClockTimer::isTimeUp() {
    secondsLeft = CountdownTimeInSeconds(lastTimeRecorded, timeToReady);
    // At exactly zero the time isn't up yet.
    return secondsLeft < 0;
}

std::string ClockTimer::CountdownTimeInString() {
    secondsLeft = std::max(secondsLeft, 0.0f);
    return UIUtils::FormatTimerHMS(static_cast<int>(secondsLeft));
}
