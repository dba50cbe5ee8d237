// The countdown: tells how much time is left, keeps itself up to date, and says when it has run out.
//
//     timeLeft->ShowUntil(*page.until);
//     timeLeft->Show([] { return FreeHeartsData::SecondsLeft(); }, [this] { CloseScreen(); });
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/time/Windows.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

namespace UIUtils {

// "01:02:05" up to a day, then "2 days". Below zero counts as zero. Ready to show.
std::string FormatTimer(long long seconds);

// Within a sentence, which may have forms for the number of days: after some words Arabic says "two days" otherwise.
std::string FormatTimer(std::string_view sentenceKey, long long seconds);

}  // namespace UIUtils

class Countdown : public Component {
  public:
    std::string sentence;  // the key of the text around the time; empty: the time alone

    // `whenOver` is called once, in a later frame.
    void Show(std::function<long long()> newSecondsLeft, std::function<void()> newWhenOver = {});
    void ShowUntil(Moment end, std::function<void()> newWhenOver = {});

    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<Countdown>& c);

  private:
    void ShowTime(long long seconds);
    void Arrange();

    std::function<long long()> secondsLeft;
    std::function<void()> whenOver;
    long long shownSeconds = 0;
    double nextLook = 0;

    Handle<Label> label;  // none: the one beside it
    // Where there is one, it stands before the time, with both in the middle.
    Handle<Object> clock;
    float roomOfClock = 60;
    Handle<Sprite> pill;  // around them
};
