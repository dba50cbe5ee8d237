#include "player/inventory/LivesCounterUI.h"

#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/inventory/LiveManager.h"
#include "ui/text/Localization.h"
#include "ui/utils/Timers.h"

namespace {

constexpr const char* daysKey = "freeHearts.days";
constexpr const char* dayKey = "freeHearts.day";

const Registered<LivesCounterUI> registered("LivesCounterUI");

std::string UnlimitedStatus() {
    const long long secondsLeft = FreeHeartsData::SecondsLeft();
    if (secondsLeft <= 0) return Localization::Get("freeHearts.infobar.text", true);  // a subscription
    return UIUtils::FormatTimer("freeHearts.text", static_cast<double>(secondsLeft), daysKey, dayKey);
}

std::string RefillStatus(const LiveManager& lives) {
    if (lives.IsFull()) return Localization::Get("lifeBank.full", true);
    return UIUtils::FormatTimer(lives.SecondsLeftToReplenishALife(), daysKey, dayKey, true);
}

}  // namespace

void LivesCounterUI::Describe(Class<LivesCounterUI>& c) {
    c.Field("livesCountLabel", &LivesCounterUI::livesCountLabel);
    c.Field("livesCountLabelText", &LivesCounterUI::livesCountLabelText);
    c.Field("UnlimitedLives", &LivesCounterUI::UnlimitedLives);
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
    UnlimitedLives->SetActive(isUnlimited);
    livesCountLabelText->Host().SetActive(!isUnlimited);
    livesCountLabelText->SetText(Text(lives.Lives()));
    livesCountLabel->SetText(isUnlimited ? UnlimitedStatus() : RefillStatus(lives));
}
