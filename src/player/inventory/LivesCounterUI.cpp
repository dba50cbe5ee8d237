/*
 * Keeps the display current by polling: from OnEnable on, a routine calls Show about once a
 * second, which reads LiveManager afresh. Swell and Shake move the host's scale and rotation, and
 * OnDisable sets both back, so that an effect cut short leaves no trace.
 */
#include "player/inventory/LivesCounterUI.h"

#include <cmath>
#include <numbers>

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/inventory/LiveManager.h"
#include "ui/text/Localization.h"
#include "ui/widgets/Countdown.h"

namespace {

constexpr float pi = std::numbers::pi_v<float>;

REGISTER(LivesCounterUI);

std::string UnlimitedStatus() {
    const long long secondsLeft = FreeHeartsData::SecondsLeft();
    if (secondsLeft <= 0) return Localization::Get("freeHearts.infobar.text", true);  // a subscription
    return UIUtils::FormatTimer(secondsLeft);
}

std::string RefillStatus(const LiveManager& lives) {
    if (lives.IsFull()) return Localization::Get("lifeBank.full", true);
    return UIUtils::FormatTimer(lives.SecondsLeftToReplenishALife());
}

}  // namespace

void LivesCounterUI::Describe(Class<LivesCounterUI>& c) {
    c.Field("livesCountLabel", &LivesCounterUI::livesCountLabel);
    c.Field("livesCountLabelText", &LivesCounterUI::livesCountLabelText);
    c.Field("UnlimitedLives", &LivesCounterUI::UnlimitedLives);
}

void LivesCounterUI::OnDisable() {
    StopAll();
    Host().SetScale(1);
    Host().SetRotation(0);
}

void LivesCounterUI::Swell() {
    Show();
    // The sine is 0 at both ends and 1 in the middle, so the scale goes from 1 to 1.2 and back to
    // 1.
    MyTween::ValueTo(*this, 0, 1, 0.4f, [this](float t) { Host().SetScale(1 + 0.2f * std::sin(t * pi)); });
}

void LivesCounterUI::Shake() {
    // Makes three full swings, and 1 - t fades them from 7 to 0, so the rotation ends where it
    // began.
    const auto turn = [this](float t) { Host().SetRotation(7 * (1 - t) * std::sin(t * 6 * pi)); };
    MyTween::ValueTo(*this, 0, 1, 0.5f, turn, {.useRealTime = true});
}

Routine LivesCounterUI::KeepCounting() {
    while (true) {
        Show();
        co_await RealSeconds(1);
    }
}

void LivesCounterUI::Show() {
    const LiveManager& lives = *LiveManager::Instance();
    const bool isUnlimited = lives.HasInfiniteLives();
    // Badge and number exclude each other. The number is set even while hidden, so it is right
    // when it returns.
    UnlimitedLives->SetActive(isUnlimited);
    livesCountLabelText->Host().SetActive(!isUnlimited);
    livesCountLabelText->SetText(Text(lives.Lives()));
    livesCountLabel->SetText(isUnlimited ? UnlimitedStatus() : RefillStatus(lives));
}
