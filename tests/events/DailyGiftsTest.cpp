// Days pass on a driven clock, and each start of the game is a new one.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerDay.h"
#include "events/gifts/DailyReward.h"
#include "events/gifts/DailyRewardDialog.h"
#include "events/gifts/FreeHeartsDialog.h"
#include "events/gifts/HolidayGift.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/DailyMessagesManager.h"
#include "play/features/WindowsManager.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using namespace SRResources::CanvasScreens;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The game with its three kinds of gift, opened on 25 February of a leap year at nine in the
// morning. OpenGame is a fresh start that keeps what was stored, and cases call it for the next
// day as well as for a second start on the same one.
class DailyGifts : public PlayerTest {
  protected:
    DailyGifts() {
        // The calendar has to stay first, since a case below takes it from the front of the list.
        // All three are entered before the game opens.
        Features() = {DailyReward::AsFeature(), HolidayGift::AsFeature(), FreeHeartsDialog::AsFeature()};
        SetDate(2024y / 2 / 25);
        OpenGame();
    }
    ~DailyGifts() override {
        Features().clear();
        RemoteValues::ReturnToBuiltIn();
    }
    static void SetDate(std::chrono::year_month_day date) { Clock::SetUtc(std::chrono::sys_days(date) + 9h); }

    // Lets the settings be read when all four managers are there, and runs one frame so that the
    // new day can be greeted.
    void OpenGame() {
        StartGame();
        Object& managers = Object::Create("features");
        managers.Add<StatsManager>();
        managers.Add<RewardChestManager>();
        managers.Add<WindowsManager>();
        managers.Add<DailyMessagesManager>();
        RemoteValues::LetAllRead();
        Frames(1);
    }
    void OpenGameAfter(std::chrono::seconds time) {
        // Here the time really passes, unlike with MoveWallClock, which only changes what the
        // clock on the wall shows. The gifts depend on that difference.
        Clock::Advance(static_cast<double>(time.count()));
        OpenGame();
    }
    void OpenGameNextDay() { OpenGameAfter(24h); }
    // The name of the template behind the screen in front, or an empty string when there is none.
    static std::string Shown() {
        const auto* screen = dynamic_cast<UIScreenBase*>(ScreenStack::Newer().current.Get());
        return screen ? std::string(screen->originTemplate->name) : "";
    }

    const Log::Capture quiet;
    // Made before the constructor's body runs, and so already there when it opens the game.
    ScreenFlow flow;
};

}  // namespace

TEST_F(DailyGifts, FifteenDaysUnlockASlotEachAcrossTheEndOfAMonth) {
    EXPECT_THAT(DailyReward::Waiting(), IsEmpty()) << "the first day";
    for (int day = 1; day <= 16; ++day) {
        OpenGameNextDay();
        // The sixteenth day comes to slot 0 again: 15 % 15 = 0. The way there leads over 29
        // February and into March.
        const int slot = (day - 1) % DailyReward::days;
        EXPECT_THAT(DailyReward::Waiting(), ElementsAre(slot));
        // Before collecting, the days taken equal the slot that waits. After slot 14 they stand at
        // 15, and they fall to 0 when the sixteenth day opens a new round.
        EXPECT_EQ(DailyReward::DaysTaken(), slot);
        OpenGame();  // once more on the same day
        EXPECT_THAT(DailyReward::Waiting(), ElementsAre(slot));
        const std::string gift = DailyReward::Collect();
        // Nothing is left to collect on this day, and the empty string says so.
        EXPECT_EQ(DailyReward::Collect(), "");
        EXPECT_TRUE(Owed::Pay(gift));
        EXPECT_EQ(DailyReward::DaysTaken(), slot + 1);
        OpenGame();
        EXPECT_THAT(DailyReward::Waiting(), IsEmpty());
    }
    // Counts on over the rounds, unlike the slot.
    EXPECT_EQ(DailyReward::GetTotalRewardsUnlocked(), 16);
}

TEST_F(DailyGifts, SubscribersGetTwoADay) {
    // Stands in for the shop as long as it lives. It takes itself out again at the end, so later
    // cases do not find a subscriber.
    struct Shop : StorePort {
        Shop() { Port<StorePort>::Register(this); }
        ~Shop() override { Port<StorePort>::Register(nullptr); }
        bool HasActiveSubscription() const override { return true; }
    } shop;
    OpenGameNextDay();
    EXPECT_THAT(DailyReward::Waiting(), ElementsAre(0, 1));
    OpenGame();
    // A second start on the same day must not unlock two more.
    EXPECT_EQ(DailyReward::Waiting().size(), 2u);
}

TEST_F(DailyGifts, ACountThatMakesNoSenseBeginsAnew) {
    OpenGameNextDay();
    DailyReward::Collect();
    // With other numbers here, the count that was stored no longer makes sense to the game. The
    // next gift is then slot 0 and not slot 1, and the second round shows that the new count
    // holds.
    RemoteValues::Replace("Daily Reward Count", {{"salt", 54861}, {"multiplier", 13}});
    for (int slot = 0; slot < 2; ++slot) {
        OpenGameNextDay();
        EXPECT_THAT(DailyReward::Waiting(), ElementsAre(slot));
        EXPECT_NE(DailyReward::Collect(), "");
    }
}

TEST_F(DailyGifts, AClockThatIsMovedBringsNothing) {
    OpenGameNextDay();
    DailyReward::Collect();
    // The moves add up to nothing: -24, 0, -72, -48, -24, 0, 24 and 0 hours from the start. So the
    // day that really passes afterwards is the next one, with slot 1.
    for (const auto move : {-24h, 24h, -72h, 24h, 24h, 24h, 24h, -24h}) {
        MoveWallClock(move);
        OpenGame();
        EXPECT_THAT(DailyReward::Waiting(), IsEmpty());
    }
    OpenGameNextDay();
    EXPECT_THAT(DailyReward::Waiting(), ElementsAre(1));
}

TEST_F(DailyGifts, AClockThatWasWrongKeepsNobodyFromTheNextGift) {
    // Five days slow and a year fast, each once with the device running on and once with it
    // restarted.
    for (const auto wrong : {-5 * 24h, 365 * 24h}) {
        for (const bool isRestarted : {false, true}) {
            SCOPED_TRACE(testing::Message() << wrong.count() << (isRestarted ? " hours, device restarted" : " hours"));
            const auto move = [&](std::chrono::hours time) {
                // Driving the clock anew stands for a restart of the device, after which the time
                // it has been running tells nothing about the time before. MoveWallClock leaves
                // that time as it is.
                isRestarted ? Clock::DriveByHand(Clock::Utc() + time) : MoveWallClock(time);
                OpenGame();
            };
            OpenGameNextDay();
            // The game is opened with the wrong time and again after it was put right. Whatever
            // gifts this brought are taken, so that the next day can be checked for exactly one.
            move(wrong);
            move(-wrong);
            while (!DailyReward::Waiting().empty()) DailyReward::Collect();
            OpenGameNextDay();
            EXPECT_EQ(DailyReward::Waiting().size(), 1u);
        }
    }
}

// At half past midnight in Cairo, then nine hours to the west: that date comes again, and has had its gift.
TEST_F(DailyGifts, WhoeverFliesWestGetsAGiftForEachDate) {
    // 22:30 and two hours more is 00:30 on the 27th.
    Clock::DriveByHand(std::chrono::sys_days(2024y / 2 / 26) + 22h + 30min, 2h);
    OpenGame();
    EXPECT_EQ(DailyReward::GetTotalRewardsUnlocked(), 1);
    // Four hours later it is 02:30 by UTC, and seven hours less makes it 19:30 on the 26th.
    Clock::DriveByHand(Clock::Utc() + 4h, -7h);
    OpenGame();
    const std::chrono::seconds left(PlayerDay::SecondsLeft());
    // The 27th has had its gift, so the wait goes on to the 28th: 4.5 hours to midnight and the
    // whole 27th, 24 hours, on top.
    EXPECT_EQ(std::chrono::round<std::chrono::minutes>(left), 28h + 30min);
    // The gift may not come a minute early, and one minute later it must be there.
    OpenGameAfter(left - 1min);
    EXPECT_EQ(DailyReward::GetTotalRewardsUnlocked(), 1);
    OpenGameAfter(1min);
    EXPECT_EQ(DailyReward::GetTotalRewardsUnlocked(), 2);
}

// New Year's gift on Kiritimati, then over the date line: the countdown to the next one holds, whenever he looks.
TEST_F(DailyGifts, OverTheDateLineADateComesAgainWithoutAGift) {
    // 10:05 and fourteen hours more is five past midnight on 1 January.
    Clock::DriveByHand(std::chrono::sys_days(2026y / 12 / 31) + 10h + 5min, 14h);
    OpenGame();
    EXPECT_EQ(DailyReward::GetTotalRewardsUnlocked(), 1);
    // 03:00 less eight hours is 19:00 on 31 December, so 1 January is still to come a second time.
    Clock::DriveByHand(std::chrono::sys_days(2027y / 1 / 1) + 3h, -8h);
    OpenGame();
    const Moment next = NowUtc() + std::chrono::seconds(PlayerDay::SecondsLeft());
    EXPECT_EQ(next, std::chrono::sys_days(2027y / 1 / 2) + 8h) << "midnight in California";
    for (const auto later : {4h, 2h, 10h}) {  // still on the day before, on the same date, and later on that
        // The three waits lead to 23:00 on 31 December, 01:00 on 1 January and 11:00 on the same
        // day. The end of the countdown must not move with any of them.
        OpenGameAfter(later);
        EXPECT_EQ(NowUtc() + std::chrono::seconds(PlayerDay::SecondsLeft()), next);
        EXPECT_EQ(DailyReward::GetTotalRewardsUnlocked(), 1);
    }
    OpenGameAfter(next - NowUtc());
    EXPECT_EQ(DailyReward::GetTotalRewardsUnlocked(), 2);
}

TEST_F(DailyGifts, WhatIsNotTakenWaitsAndWhatIsTakenIsNeverLost) {
    OpenGameNextDay();
    OpenGameNextDay();
    EXPECT_THAT(DailyReward::Waiting(), ElementsAre(0, 1));
    const int before = inventory->GetItemCount(VorlandexInventoryItem::removeSingleTilePowerUp);
    // Collected but not paid. The next start has to make up for it, while the gift that was not
    // collected goes on waiting.
    DailyReward::Collect();
    OpenGame();  // killed before the parcel was opened
    EXPECT_EQ(inventory->GetItemCount(VorlandexInventoryItem::removeSingleTilePowerUp), before + 1);
    EXPECT_THAT(DailyReward::Waiting(), ElementsAre(1));
}

TEST_F(DailyGifts, ADayThatBeginsWhileTheGameIsOpenBringsItsGift) {
    // Fourteen hours from nine o'clock lead to 23:00, and the hour below to midnight. The game is
    // not started again in between.
    Clock::Advance(14 * 3600);
    Frames(1);
    EXPECT_THAT(DailyReward::Waiting(), IsEmpty()) << "an hour before midnight";
    Clock::Advance(3600);
    Frames(2);
    EXPECT_THAT(DailyReward::Waiting(), ElementsAre(0));
    OpenGame();
    EXPECT_THAT(DailyReward::Waiting(), ElementsAre(0)) << "the day has been greeted";
}

TEST_F(DailyGifts, TheCalendarComesByItselfAndHandsOverTheGift) {
    OpenGameNextDay();
    Frames(60);
    EXPECT_EQ(Shown(), "GUI_DailyRewardDialog");
    auto* calendar = GUIManager::ShowGUI<DailyRewardDialog>(GUI_DailyRewardDialog);
    calendar->OnCollectClickedMsg();
    // A second tap on the same button must not hand over a second gift. The count below goes up by
    // one only.
    calendar->OnCollectClickedMsg();
    Frames(10);
    EXPECT_EQ(Shown(), "GUI_RewardInfoDialog");
    // Taken while the gift is on the screen, for it reaches the inventory when this dialog is
    // closed.
    const int before = inventory->GetItemCount(VorlandexInventoryItem::removeSingleTilePowerUp);
    GUIManager::ShowGUI(GUI_RewardInfoDialog)->CloseScreen();
    EXPECT_EQ(inventory->GetItemCount(VorlandexInventoryItem::removeSingleTilePowerUp), before + 1);
    Frames(20);
    EXPECT_EQ(Shown(), "");
    const auto sign = Features().front().sign();
    ASSERT_TRUE(sign) << "the calendar can still be looked at";
    // Rounded, because the frames above have used up a little of the time since nine o'clock.
    EXPECT_EQ(std::chrono::round<std::chrono::hours>(*sign->until - NowUtc()), 15h) << "until midnight";
    Features().front().open();
    Frames(20);
    EXPECT_EQ(Shown(), "GUI_DailyRewardDialog");
    const Object& collect = *GUIManager::ShowGUI(GUI_DailyRewardDialog)->Host().FindDeep("collect");
    // Today's gift is taken, so there is no button to collect it with.
    EXPECT_FALSE(collect.IsActive());
    // Passes midnight with the dialog open. It has to show the button again by itself.
    Clock::Advance(15 * 3600);
    Frames(20);
    EXPECT_TRUE(collect.IsActive()) << "a new day has begun";
}

// A message may come in the moment in which the gift is stamped.
TEST_F(DailyGifts, AGiftIsHandedOverAlsoWhereAnotherScreenCameBetween) {
    OpenGameNextDay();
    Frames(60);
    GUIManager::ShowGUI<DailyRewardDialog>(GUI_DailyRewardDialog)->OnCollectClickedMsg();
    UIScreenBase* message = GUIManager::ShowGUI(GUI_ModalDialog);
    Frames(20);
    EXPECT_EQ(Shown(), "GUI_ModalDialog");
    // The gift waited behind the message and comes to the front when that one closes.
    message->CloseScreen();
    Frames(20);
    EXPECT_EQ(Shown(), "GUI_RewardInfoDialog");
}

TEST_F(DailyGifts, TheCalendarIsWholeAlsoWhereAnotherScreenCameAsItsDaysPoppedIn) {
    auto* calendar = GUIManager::ShowGUI<DailyRewardDialog>(GUI_DailyRewardDialog);
    // A single frame, so that the days are still growing when the other screen covers them.
    Frames(1);
    UIScreenBase* message = GUIManager::ShowGUI(GUI_ModalDialog);
    Frames(20);
    message->CloseScreen();
    Frames(20);
    const auto days = calendar->Host().GetAllInChildren<DailyRewardSlot>();
    ASSERT_EQ(days.size(), 15u);
    // Accepts scales from 0.99 to 1.11. A day whose entrance broke off halfway would be smaller.
    for (const DailyRewardSlot* day : days) EXPECT_NEAR(day->Host().Scale().x, 1.05f, 0.06f);
}

TEST_F(DailyGifts, DaysAreCountedByTheCalendar) {
    const auto diff = DailyMessagesManager::GetDaysDiff;
    // Two days and not one, because 29 February lies between them. A later first date gives a
    // negative result, and a date that cannot be read gives 0.
    EXPECT_EQ(diff("2024-2-28", "2024-3-1"), 2);
    EXPECT_EQ(diff("2024-3-1", "2024-2-29"), -1);
    EXPECT_EQ(diff("yesterday", "2024-2-29"), 0);
    // Month and day have no leading zeros.
    EXPECT_EQ(DailyMessagesManager::GetTodaysDate(), "2024-2-25");
}

TEST_F(DailyGifts, TheHolidayGiftIsThereOnItsDayAndPaidOnce) {
    RemoteValues::Replace("Holiday Gift", {{"amountCoins", 25}, {"giveDate", "2024-02-26T00:00:00"}});
    EXPECT_FALSE(HolidayGift::IsForToday());
    MoveWallClock(24h);
    EXPECT_TRUE(HolidayGift::IsForToday());
    // Nine o'clock and 15 hours is midnight, and the day of the gift is over.
    MoveWallClock(15h);
    EXPECT_FALSE(HolidayGift::IsForToday());
    HolidayGift::Collect();
    // Called twice and paid once: the inventory holds 25 coins, not 50.
    HolidayGift::Collect();
    EXPECT_EQ(inventory->GetItemCount(VorlandexInventoryItem::coins), 25) << "it was on the screen before midnight";
    // The same day and month a year later do not count.
    SetDate(2025y / 2 / 26);
    EXPECT_FALSE(HolidayGift::IsForToday());
    // A date that cannot be read belongs to no day at all.
    RemoteValues::Replace("Holiday Gift", {{"amountCoins", 25}, {"giveDate", "at Easter"}});
    EXPECT_FALSE(HolidayGift::IsForToday());
}

TEST_F(DailyGifts, FreeHeartsAreToldOnceAPeriodAndAHolidayGiftComesFirst) {
    // Adds three wins, starts the game again and tells which dialog comes up by itself.
    const auto start = [this] {
        StatsManager::Find()->SetTotalWins(StatsManager::Find()->TotalWins() + 3);
        OpenGame();
        Frames(60);
        return Shown();
    };
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 4);
    FreeHeartsData::Activate(3);
    EXPECT_EQ(start(), "GUI_FreeHeartsDialog");
    // Exactly the three hours that were given.
    Clock::Advance(3 * 3600);
    Frames(20);
    EXPECT_EQ(Shown(), "") << "it leaves with the free hours";
    // Thirty hours last beyond the next day: after the 24 below about six are left, enough for the
    // hearts to have their turn behind the holiday gift and the calendar.
    FreeHeartsData::Activate(30);
    RemoteValues::Replace("Holiday Gift", {{"amountCoins", 25}, {"giveDate", "2024-02-25T00:00:00"}});
    EXPECT_EQ(start(), "GUI_HolidayGiftDialog");
    HolidayGift::Collect();
    Clock::Advance(24 * 3600);
    EXPECT_EQ(start(), "GUI_DailyRewardDialog");
    DailyReward::Collect();
    EXPECT_EQ(start(), "GUI_FreeHeartsDialog");
    // This period has been told of already, so nothing comes up although the hearts are still
    // free.
    EXPECT_EQ(start(), "");
}
