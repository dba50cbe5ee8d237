/*
 * Draws the row of daily gifts and lets the player take the one that waits. ShowData() lays out
 * the slots and either offers the collect button or starts AwaitGift(), which looks twice a second
 * and lays everything out anew once a gift is there. A click collects at once, stamps the slot and
 * closes the screen half a second later; the gift itself is shown from onDialogClosed.
 */
#include "events/gifts/DailyRewardDialog.h"

#include <utility>

#include "events/gifts/DailyReward.h"
#include "ui/sound/SoundManager.h"

REGISTER(DailyRewardDialog);

void DailyRewardDialog::Describe(Class<DailyRewardDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("slots", &DailyRewardDialog::slots);
    c.Field("collectButton", &DailyRewardDialog::collectButton);
    c.Field("closeButton", &DailyRewardDialog::closeButton);
    c.Handler("OnCollectClickedMsg", &DailyRewardDialog::OnCollectClickedMsg);
}

void DailyRewardDialog::ShowData() {
    using enum DailyRewardSlot::Look;
    const bool isGiftWaiting = !DailyReward::Waiting().empty();
    const int taken = DailyReward::DaysTaken();
    isCollected = false;
    for (int day = 0; day < std::ssize(slots); ++day) {
        // While day 3 waits, slots 0 to 2 are taken, 3 is today's and the rest are to come. With
        // nothing waiting no slot is today's.
        const bool isToday = day == taken && isGiftWaiting;
        const auto slot = slots[static_cast<std::size_t>(day)];
        slot->Show(day, isToday ? Today : day < taken ? Taken : ToCome);
        // The slots appear one after another, day 3 after 0.25 + 0.09 = 0.34 seconds; today's
        // comes after all the others.
        slot->PopIn(0.25f + 0.03f * static_cast<float>(isToday ? std::ssize(slots) : day), isToday);
    }
    collectButton->SetActive(isGiftWaiting);
    closeButton->SetActive(!isGiftWaiting);
    if (!isGiftWaiting) Start(AwaitGift());
}

// A new day may begin while the player looks at it.
Routine DailyRewardDialog::AwaitGift() {
    while (DailyReward::Waiting().empty()) co_await RealSeconds(0.5);
    ShowData();
}

// It is the player's from this moment on; the rest is to be looked at.
void DailyRewardDialog::OnCollectClickedMsg() {
    // A second click before the screen closes would collect the next waiting gift as well.
    if (std::exchange(isCollected, true)) return;
    // Has to be read before Collect(), which takes this day off the list.
    const int day = DailyReward::CurrentRewardIndex();
    gift = DailyReward::Collect();
    Start(LeaveSoon());
    SoundManager::Play(SoundEvent::PanelIn);
    const auto slot = slots[static_cast<std::size_t>(day)];
    slot->Start(slot->Stamp());
}

Routine DailyRewardDialog::LeaveSoon() {
    co_await RealSeconds(0.5);
    Leave();
}

void DailyRewardDialog::Leave() {
    // The id is copied, so the callback needs nothing of this dialog.
    onDialogClosed = [shown = gift] { DailyReward::Show(shown); };
    CloseScreen();
}

void DailyRewardDialog::ComeBack() {
    UIScreenBase::ComeBack();
    if (isCollected) return Leave();
    // A hidden collect button means that nothing was waiting when the slots were last drawn, so
    // the watch goes on.
    if (!collectButton->IsActive()) Start(AwaitGift());
}
