/*
 * Gives coins once on a single day named in the settings. IsForToday() decides whether the sign,
 * the offer and the dialog appear, and Collect() pays the coins, marks the gift as taken, reports
 * it and posts a message to the player. The mark belongs to the date, which ties the whole state
 * to the settings.
 */
#include "events/gifts/HolidayGift.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "engine/base/Text.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr const char* group = "Holiday Gift";

std::string Id() { return RemoteValues::Get<std::string>(group, "giveDate"); }
// The date is part of the key, so a new date in the settings starts with a gift that isn't taken,
// with no old mark to clear.
std::string TakenKey() { return Text("HasAlreadySeenHolidayGiftDialog", Id()); }
bool IsTaken() { return QXPrefs::GetInt(TakenKey()) == 1; }

bool ShowHolidayGift() {
    // Asked again at this point, because the day may have ended or the gift been taken since the
    // step was queued.
    return HolidayGift::IsForToday() && GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_HolidayGiftDialog);
}

std::optional<MapSign> HolidaySign() {
    if (!HolidayGift::IsForToday()) return {};
    return MapSign{.picture = "giftParcel", .isToCollect = true, .badge = "coin"};
}

bool OfferHolidayGift(int) {
    WindowsManager* windows = WindowsManager::Find();
    if (!windows || !HolidayGift::IsForToday()) return false;
    const Urgency urgency = WindowsManager::KnowsTheGame() ? Urgency::Gift : Urgency::News;
    windows->AddStepAfterLevel(ShowHolidayGift, urgency, "holiday gift", 2);  // the coins follow
    return true;
}

}  // namespace

Feature HolidayGift::AsFeature() {
    return {
        .name = "holidayGift", .sign = HolidaySign, .open = [] { ShowHolidayGift(); }, .offerToday = OfferHolidayGift};
}

int HolidayGift::Amount() { return Items::GiftOf(RemoteValues::Get<int>(group, "amountCoins")); }

bool HolidayGift::IsForToday() {
    // An amount of 0 switches the gift off.
    if (Amount() == 0 || IsTaken()) return false;
    const auto day = RemoteValues::ParseDate(group, Id());
    // A date that can't be read means no gift. Otherwise the calendar day has to be the same on
    // the player's own clock, neither the day before nor the day after.
    return day && DaysBetween(*day, NowOnTheWall()) == 0;
}

// The parcel may have been on the screen since before midnight.
void HolidayGift::Collect() {
    // Read once, so that the coins paid, reported and shown are the same number.
    const int coins = Amount();
    // Only the amount and the mark are checked, not the day: a parcel opened late still pays, a
    // second tap after the mark doesn't.
    if (coins <= 0 || IsTaken()) return;
    // The mark is left to the callback, so that it goes with the exchange; written separately, it
    // could stand without the coins, or the coins without it.
    InventoryManager::Instance()->Exchange("holiday_gift", {{VorlandexInventoryItem::coins, coins}},
                                           [] { QXPrefs::SetInt(TakenKey(), 1); });
    Analytics::Get().TrackEconomyChange("holiday_gift", coins);
    Analytics::Get().SendEvent("Claim Gift", {{"coins", coins}});
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "coinsRefund.title",
                                             .textKey = StringExtension::ArabicFix(
                                                 Format(Localization::Get("coinsRefund.text"), {Text(coins)})),
                                             .held = "coins"});
}
