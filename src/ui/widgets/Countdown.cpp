/*
 * Asks a function for the seconds left and shows the answer in the label, as a clock time or as
 * days. Show stores the function and writes the first text at once; after that OnUpdate asks again
 * at intervals and rewrites the label only when the number has changed. The same look notices the
 * end and calls `whenOver`.
 */
#include "ui/widgets/Countdown.h"

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

REGISTER(Countdown);

namespace {

constexpr long long secondsPerDay = 86400;

std::string InHours(long long seconds) {
    const int total = static_cast<int>(std::max(seconds, 0LL));
    return Text(TwoDigits(total / 3600), ":", TwoDigits(total / 60 % 60), ":", TwoDigits(total % 60));
}

// 0 up to one day. Until the third is over there are two.
int DaysIn(long long seconds) {
    // 86,400 seconds still give 0 and show as "24:00:00". From there to 259,200 the answer is 2,
    // and one second more gives 3.
    if (seconds <= secondsPerDay) return 0;
    return seconds <= 3 * secondsPerDay ? 2 : static_cast<int>(seconds / secondsPerDay);
}

std::string Time(long long seconds) {
    const int days = DaysIn(seconds);
    return days == 0 ? InHours(seconds) : Format(CountedText("countdown.days", days), {Text(days)});
}

}  // namespace

std::string UIUtils::FormatTimer(long long seconds) { return StringExtension::ArabicFix(Time(seconds)); }

std::string UIUtils::FormatTimer(std::string_view sentenceKey, long long seconds) {
    // The number of days picks the form of the sentence, 0 standing for a clock time. The time
    // goes in unfixed, as ArabicFix is to run once over the whole.
    return StringExtension::ArabicFix(Format(CountedText(sentenceKey, DaysIn(seconds)), {Time(seconds)}));
}

void Countdown::Describe(Class<Countdown>& c) {
    c.Field("sentence", &Countdown::sentence);
    c.Field("label", &Countdown::label);
    c.Field("clock", &Countdown::clock);
    c.Field("roomOfClock", &Countdown::roomOfClock);
    c.Field("pill", &Countdown::pill);
}

void Countdown::Show(std::function<long long()> newSecondsLeft, std::function<void()> newWhenOver) {
    secondsLeft = std::move(newSecondsLeft);
    whenOver = std::move(newWhenOver);
    ShowTime(secondsLeft());
}

void Countdown::ShowUntil(Moment end, std::function<void()> newWhenOver) {
    // The end is copied and compared with the present at each look, so no time is lost while
    // nothing is updated.
    Show([end] { return (end - NowUtc()).count(); }, std::move(newWhenOver));
}

void Countdown::OnEnable() {
    // Brings the text up to date at once; before the first Show there is nothing to ask.
    if (secondsLeft) ShowTime(secondsLeft());
}

void Countdown::OnUpdate() {
    constexpr double betweenLooks = 0.25;
    if (!secondsLeft || Clock::RealNow() < nextLook) return;
    nextLook = Clock::RealNow() + betweenLooks;
    const long long seconds = secondsLeft();
    if (seconds != shownSeconds) ShowTime(seconds);
    // Emptied before the call, so that it runs once and may itself call Show with a new function.
    if (seconds <= 0 && whenOver) std::exchange(whenOver, {})();
}

void Countdown::ShowTime(long long seconds) {
    shownSeconds = seconds;
    if (!label) label = Host().Get<Label>();
    label->SetText(sentence.empty() ? UIUtils::FormatTimer(seconds) : UIUtils::FormatTimer(sentence, seconds));
    // Comes after SetText, because the arrangement depends on the printed width.
    if (clock) Arrange();
}

void Countdown::Arrange() {
    constexpr float edge = 48;
    const float width = label->PrintedSize().x;
    const float side = Localization::ReadsFromTheRight() ? 1.0f : -1.0f;
    clock->SetPosition({side * width / 2, clock->Position().y});
    // With a centred text 200 wide and room of 60, read from the left, the clock stands at -100
    // and the label at 30. Together they reach from -130 to 130, and the pill becomes 356 wide.
    label->Host().SetPosition({-side * roomOfClock / 2, label->Host().Position().y});
    if (pill) pill->size.x = width + roomOfClock + 2 * edge;
}
