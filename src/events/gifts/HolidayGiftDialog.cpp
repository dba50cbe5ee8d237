/*
 * Shows the holiday parcel; a tap asks this screen to close before the coins are collected.
 */
#include "events/gifts/HolidayGiftDialog.h"

#include "events/gifts/HolidayGift.h"

REGISTER(HolidayGiftDialog);

void HolidayGiftDialog::Describe(Class<HolidayGiftDialog>& c) {
    c.Include<UIScreenBase>();
    c.Handler("OnCollectGiftMsg", &HolidayGiftDialog::OnCollectGiftMsg);
}

void HolidayGiftDialog::OnCollectGiftMsg() {
    CloseScreen();
    HolidayGift::Collect();
}
