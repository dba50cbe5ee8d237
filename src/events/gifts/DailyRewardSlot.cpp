/*
 * Draws one day of the calendar: its number, the picture of its gift and a look for taken, today
 * or to come. Show() has to come before PopIn(), because it sets the scale that PopIn() reads as
 * the size to arrive at. Stamp() only drops the check mark onto the slot and leaves the rest of
 * the look as it was.
 */
#include "events/gifts/DailyRewardSlot.h"

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "events/gifts/DailyReward.h"
#include "player/inventory/ImageReferenceManager.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(DailyRewardSlot);

namespace {

const Color inkOfThePast = Color::FromHex(0x8f6845);
const Color inkOfToday = Color::FromHex(0x5a2a10);

}  // namespace

void DailyRewardSlot::Describe(Class<DailyRewardSlot>& c) {
    c.Field("taken", &DailyRewardSlot::taken);
    c.Field("today", &DailyRewardSlot::today);
    c.Field("toCome", &DailyRewardSlot::toCome);
    c.Field("label", &DailyRewardSlot::label);
    c.Field("reward", &DailyRewardSlot::reward);
    c.Field("checkMark", &DailyRewardSlot::checkMark);
    c.Field("ink", &DailyRewardSlot::ink);
    c.Field("sizeOfReward", &DailyRewardSlot::sizeOfReward);
}

void DailyRewardSlot::Show(int day, Look look) {
    const DailyReward::Gift gift = DailyReward::GiftOf(day);
    // Days count from 0 in the code and from 1 for the player.
    label->SetText(StringExtension::ArabicFix(Format(Localization::Get("dailyReward.day"), {Text(day + 1)})));
    reward->ShowWithin(gift.isChest ? ImageReferenceManager::getChestIcon(ChestType::bronzeDailyReward, false)
                                    : Items::GetSpriteName(gift.item),
                       sizeOfReward);
    ShowLook(look);
}

void DailyRewardSlot::ShowLook(Look look) {
    taken->SetActive(look == Look::Taken);
    today->SetActive(look == Look::Today);
    toCome->SetActive(look == Look::ToCome);
    checkMark->SetActive(look == Look::Taken);
    reward->color.a = look == Look::Taken ? 0.62f : 1;
    label->color = look == Look::Taken ? inkOfThePast : look == Look::Today ? inkOfToday : ink;
    // Sets the size in full rather than multiplying it, so a slot can be drawn again without
    // growing.
    Host().SetScale(look == Look::Today ? 1.1f : 1);
}

void DailyRewardSlot::PopIn(float delay, bool isToday) {
    const float size = Host().Scale().x;
    // Today's slot shrinks into place, from 1.5 * 1.1 = 1.65 down to 1.1; the others grow from 0
    // to 1.
    const float from = isToday ? 1.5f * size : 0;
    // Set at once, or the slot would stand there at its final size until the delay is over.
    Host().SetScale(from);
    MyTween::ValueTo(*this, 0, 1, isToday ? 0.4f : 0.25f,
                     [this, from, size](float t) { Host().SetScale(Eased(Ease::easeOutBack, from, size, t)); },
                     {.delay = delay, .useRealTime = true, .alwaysArrives = true});
}

Routine DailyRewardSlot::Stamp() {
    checkMark->SetActive(true);
    constexpr float seconds = 0.15f;
    // The mark falls from three times its size to its own, and is at 2 after 0.075 seconds.
    // Unscaled time keeps it moving at the same pace when the game's time is slowed or stopped.
    for (float passed = 0; passed < seconds; passed += Clock::UnscaledDelta()) {
        checkMark->SetScale(Lerp(3.0f, 1.0f, passed / seconds));
        co_await NextFrame();
    }
    // The loop ends without drawing the last step, so the exact size is set here.
    checkMark->SetScale(1);
}
