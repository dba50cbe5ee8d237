/*
 * Shows progress as a bar and a text of two numbers, either at once or by moving the bar on from
 * an earlier value. Both forms of Init begin with Show, which stops a running push and sets the
 * maximum that SetValue divides by, so it has to come before SetValue. The moving form then hands
 * over to pushBar, a routine that advances the bar frame by frame through SetValue.
 */
#include "ui/widgets/ElementProgressSlider.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/time/Clock.h"

REGISTER(ElementProgressSlider);

namespace {

void SetActive(const Handle<Object>& object, bool isActive) {
    if (object) object->SetActive(isActive);
}

}  // namespace

void ElementProgressSlider::Describe(Class<ElementProgressSlider>& c) {
    c.Field("mainSlider", &ElementProgressSlider::mainSlider);
    c.Field("sliderText", &ElementProgressSlider::sliderText);
    c.Field("chestClosed", &ElementProgressSlider::chestClosed);
    c.Field("chestOpened", &ElementProgressSlider::chestOpened);
}

void ElementProgressSlider::Init(int currentProgress, int maxProgress, bool opened, bool hideChests) {
    Show(currentProgress, maxProgress);
    SetValue(static_cast<float>(currentProgress));
    setOpened(opened);
    if (!hideChests) return;
    SetActive(chestClosed, false);
    SetActive(chestOpened, false);
}

void ElementProgressSlider::Init(int lastProgress, int currentProgress, int maxProgress) {
    Show(currentProgress, maxProgress);
    // With 3, 5 and 10 the bar starts at 3 and moves to 5, while the text reads 5/10 from the
    // start. Progress that is equal or lower is shown without movement.
    const bool moves = lastProgress < currentProgress;
    SetValue(static_cast<float>(moves ? lastProgress : currentProgress));
    if (moves) Start(pushBar(static_cast<float>(currentProgress), timeToFill));
}

void ElementProgressSlider::setOpened(bool opened) {
    SetActive(chestClosed, !opened);
    SetActive(chestOpened, opened);
}

void ElementProgressSlider::Show(int number, int maxProgress) {
    // A push still under way would go on writing its own value over the new one.
    StopAll();
    // At least 1, so that SetValue never divides by zero; the text still shows the maximum as it
    // was given.
    maximum = static_cast<float>(std::max(1, maxProgress));
    sliderText->SetText(Text(number, '/', maxProgress));
}

void ElementProgressSlider::SetValue(float newValue) {
    value = std::clamp(newValue, 0.0f, maximum);
    mainSlider->SetValue(value / maximum);
}

// Also while the game is paused.
Routine ElementProgressSlider::pushBar(float amount, float time) {
    co_await RealSeconds(pauseBefore);
    // SetValue clamps to the maximum, so with a target beyond it the loop would never end.
    const float target = std::min(amount, maximum);
    // Taken from the whole way, so that each distance lasts about `time` seconds: from 3 to 5 in 2
    // seconds is 1 a second.
    const float speed = (target - value) / time;
    while (value < target) {
        SetValue(std::min(target, value + speed * Clock::UnscaledDelta()));
        co_await NextFrame();
    }
}
