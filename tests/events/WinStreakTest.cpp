// Wins in a row on the newest level, over the periods of the streak.
#include "events/streak/WinStreakManager.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/input/Input.h"
#include "levels/MapArithmetic.h"
#include "play/dialogs/OutOfMovesManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using enum VorlandexInventoryItem;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Walks a streak through level starts, wins, losses and restarts. The clock stands one hour into
// the second period: five active and two idle days make a cycle of seven, so the one that began on
// November 1 is followed by another on November 8.
class WinStreak : public PlayerTest {
  protected:
    WinStreak() {
        // The second tier carries broken entries, which have to be skipped without losing the bomb
        // and the gem before them. A count of 2 puts the same boost on the board twice.
        RemoteValues::Replace("WinStreak", Json{{"enabled", true},
                                                {"start_date", "2023-11-01T00:00:00"},
                                                {"active_days", 5},
                                                {"inactive_days", 2},
                                                {"min_level", 6},
                                                {"rewards", R"({"Tier1": "beginWithBomb,1",
                                                            "Tier2": "beginWithBomb,1|beginWithGem,1|nonsense|x,y",
                                                            "Tier3": "beginWithBomb,2|beginWithGem,2"})"}});
        // Set before Begin, so that the manager already starts inside an active period.
        Clock::SetUtc(Clock::UtcTime(std::chrono::sys_days(std::chrono::year{2023} / 11 / 8) + std::chrono::hours(1)));
        Begin();
        // Posted after Begin, because the StatsManager that counts the levels has to exist first.
        // Ten levels are above min_level.
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 10);
    }
    ~WinStreak() override { RemoteValues::ReturnToBuiltIn(); }

    // Also serves as a killed and reopened game: the managers are built anew, so whatever the
    // streak still knows afterwards was saved.
    void Begin() {
        StartGame();
        Object& managers = Object::Create("levels");
        managers.Add<StatsManager>();
        launcher = &managers.Add<LevelLauncher>();
        streak = &managers.Add<WinStreakManager>();
        RemoteValues::LetAllRead();
        Frames(1);
    }
    int Completed() const { return StatsManager::Instance()->NumOfLevelsCompleted(); }

    // What lies on its board.
    std::vector<VorlandexInventoryItem> StartLevel(int index) {
        launcher->SelectLevel(MapArithmetic::GetLeaderBoardIdForLevelIndex(index));
        LevelStart start;
        // The boosts are collected by join before GameStart is posted, so they show the streak as
        // it stood when the level was entered.
        WinStreakManager::AsFeature().join(start);
        NotificationCenter::Post(NotificationType::GameStart);
        return start.winStreakBoosts;
    }
    // The order matters: gain is asked while the level is still the newest one, then the count
    // goes up, and only then is the win earned. Raising the count first would make the level look
    // like an old one. Replaying an old level leaves the count alone.
    void Win(int index) {
        const int wins = WinStreakManager::AsFeature().gain({});
        if (index == Completed()) NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, index + 1);
        WinStreakManager::AsFeature().earn(wins);
    }
    void WinNewest() {
        StartLevel(Completed());
        Win(Completed());
    }
    static void Lose() { NotificationCenter::Post(NotificationType::GameLost); }

    LevelLauncher* launcher = nullptr;
    WinStreakManager* streak = nullptr;
};

}  // namespace

TEST_F(WinStreak, EachWinBringsMoreUpToThreeSteps) {
    EXPECT_THAT(StartLevel(10), IsEmpty());
    Win(10);
    EXPECT_THAT(StartLevel(11), ElementsAre(beginWithBomb));
    Win(11);
    EXPECT_THAT(StartLevel(12), ElementsAre(beginWithBomb, beginWithGem));
    // Five more wins beyond the second keep giving the boosts of the third tier, so the streak
    // stops rising at three.
    for (int level = 12; level < 17; ++level) {
        Win(level);
        EXPECT_THAT(StartLevel(level + 1), ElementsAre(beginWithBomb, beginWithBomb, beginWithGem, beginWithGem));
    }
}

TEST_F(WinStreak, OnlyTheNewestLevelCountsAndItsLossEndsIt) {
    WinNewest();
    WinNewest();
    EXPECT_THAT(StartLevel(4), IsEmpty());
    // Losing an old level puts nothing at risk, and winning it below adds nothing: the two wins on
    // levels 10 and 11 stay as they are.
    Lose();
    StartLevel(4);
    Win(4);
    EXPECT_EQ(streak->getTier(), 2);
    StartLevel(12);
    EXPECT_EQ(streak->getTier(), 2) << "it is at stake, and shown";
    Lose();
    EXPECT_EQ(streak->getTier(), 0);
    WinNewest();
    StartLevel(13);
    // No win was gained before the restart, so leaving the newest level this way counts as losing
    // it.
    Begin();  // killed in the middle of the level
    EXPECT_EQ(streak->getTier(), 0);
}

TEST_F(WinStreak, AGameClosedAmidTheBonusesGoesOnWithItsStreak) {
    WinNewest();
    WinNewest();
    StartLevel(12);
    // The win is gained before the game closes, which sets this apart from a level left in the
    // middle. Earning the kept value after the restart makes the third step out of two.
    const int kept = WinStreakManager::AsFeature().gain({});
    Begin();
    WinStreakManager::AsFeature().earn(kept);
    EXPECT_EQ(streak->getTier(), 3);
}

TEST_F(WinStreak, PeriodsBeginAnewAndPauseBetweenThem) {
    struct Case {
        int hours;
        bool isOn;
        long long daysLeft;
    };
    WinNewest();
    EXPECT_EQ(streak->getTier(), 1);
    // The hours count from 01:00 on November 8. At 0 there are 119 hours left, which is four whole
    // days; at 118 one hour is left; 120 falls into the pause; 167 is midnight on November 15,
    // where a new period starts with its full five days.
    for (const auto& [hours, isOn, daysLeft] :
         {Case{0, true, 4}, {119 - 1, true, 0}, {120, false, 0}, {167, true, 5}}) {
        Clock::SetUtc(
            Clock::UtcTime(std::chrono::sys_days(std::chrono::year{2023} / 11 / 8) + std::chrono::hours(hours + 1)));
        EXPECT_EQ(streak->Is_active(), isOn) << hours;
        EXPECT_EQ(streak->SecondsLeft() / 86400, daysLeft) << hours;
    }
    Clock::SetUtc(Clock::Utc() + std::chrono::hours(1));
    // The win from the period before is gone, and the dialog counts as unseen again, so the new
    // period can be introduced.
    EXPECT_EQ(streak->getTier(), 0);
    EXPECT_FALSE(streak->HasDialogBeenSeen());
}

TEST_F(WinStreak, AWinThatIsEarnedInTheNextPeriodIsItsFirst) {
    for (const bool isKilled : {false, true}) {
        for (int win = 0; win < 3; ++win) WinNewest();
        StartLevel(Completed());
        const int kept = WinStreakManager::AsFeature().gain({});
        // Seven days are one whole cycle, so the clock lands at the same hour of the next period.
        // The three old wins are dropped and the late one starts the count at 1, with or without a
        // restart in between.
        Clock::SetUtc(Clock::Utc() + std::chrono::days(7));
        if (isKilled) Begin();
        WinStreakManager::AsFeature().earn(kept);
        EXPECT_EQ(streak->getTier(), 1);
    }
}

TEST_F(WinStreak, APeriodThatEndsDuringALevelLeavesTheNextOneNothing) {
    for (const bool isWon : {false, true}) {
        WinNewest();
        WinNewest();
        StartLevel(Completed());
        // Five days lead from an hour after the start of a period to an hour into the pause. The
        // level began in time but ends outside, and neither its win nor its loss may leave
        // anything for the period two days later.
        Clock::SetUtc(Clock::Utc() + std::chrono::days(5));
        ASSERT_FALSE(streak->Is_active());
        isWon ? Win(Completed()) : Lose();
        Clock::SetUtc(Clock::Utc() + std::chrono::days(2));
        ASSERT_TRUE(streak->Is_active());
        EXPECT_EQ(streak->getTier(), 0) << isWon;
    }
}

TEST_F(WinStreak, EachPeriodHasItsReminders) {
    const std::vector<Reminder> reminders = WinStreakManager::AsFeature().remind();
    // Two periods are planned ahead with six reminders each, so index 5 is the end of the running
    // one and index 6 the start of the next.
    ASSERT_EQ(reminders.size(), 2u * 6) << "the start, four days, and the end";
    const auto hoursUntil = [](const Reminder& one) { return (one.when - NowUtc()) / std::chrono::hours(1); };
    // It is 01:00 now, so the next midnight is 23 hours away. The deadline comes six hours before
    // the end: 120 - 1 - 6 = 113 hours.
    EXPECT_EQ(hoursUntil(reminders[1]), 23);
    EXPECT_EQ(hoursUntil(reminders[5]), 5 * 24 - 1 - 6);
    EXPECT_TRUE(reminders[5].isDeadline);
    EXPECT_EQ(hoursUntil(reminders[6]), 7 * 24 - 1);
    EXPECT_EQ(reminders[6].text, Localization::Get("winstreak.notifications.eventstart"));
}

TEST_F(WinStreak, NonsenseFromTheServerSwitchesNothingOn) {
    const int newest = Completed();
    // Clears the valid settings of the fixture first, so that none of them can stand in for the
    // values that are missing or broken here.
    RemoteValues::ReturnToBuiltIn();
    RemoteValues::Replace("WinStreak", Json{{"enabled", true}, {"active_days", 0}, {"rewards", "{"}, {"min_level", 0}});
    Begin();
    EXPECT_FALSE(streak->Is_active());
    EXPECT_THAT(StartLevel(newest), IsEmpty());
}

TEST_F(WinStreak, AWarningShowsAllThatIsAtStake) {
    // Replaces the whole list, so the six cards come from this one feature. The list is shared,
    // which is why it is emptied at the end.
    Features() = {{.name = "many", .stake = [] { return std::vector<Collected>(6); }}};
    UIScreenBase* warning = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_WinStreakQuitGame);
    const auto cards = warning->Host().FindChild("panel/top/atStake")->Children();
    // Counts only the active children, as the panel may keep spare cards switched off.
    EXPECT_EQ(std::ranges::count_if(cards, &Object::IsActiveSelf), 1 + 6) << "with the life";
    Features().clear();
}

TEST_F(WinStreak, BothWarningsCallBackWhatTheyWereGiven) {
    WinNewest();
    StartLevel(11);
    ASSERT_EQ(WinStreakManager::AsFeature().stake().size(), 1u);
    std::string answers;
    // The word is copied into the returned function, which outlives this call, while answers is
    // shared so that both callbacks write into one string.
    const auto say = [&answers](std::string word) -> std::function<void()> {
        return [&answers, word] { answers += word; };
    };
    using namespace SRResources::CanvasScreens;
    // The first callback belongs to leaving and the second to staying. Since answers is collected
    // over both rounds, a swapped, missing or repeated call would change the text.
    for (const char* handler : {"OnOKClick", "OnNoOKClick"}) {
        UIScreenBase* warning = GUIManager::ShowGUI(GUI_WinStreakQuitGame);
        ASSERT_TRUE(warning);
        warning->QueueInit({say("leave "), say("stay ")});
        warning->Host().Send(handler);
        Frames(60);
    }
    EXPECT_EQ(answers, "leave stay ");
}

TEST_F(WinStreak, TheBackKeyLeavesTheLastWarningWithoutGivingUp) {
    // The posted key is only handled if the input step runs with the frames, so it is hooked in
    // here.
    OnFrame(FramePhase::Input, Input::Step);
    Object::Create("offers").Add<OutOfMovesManager>();
    using SRResources::CanvasScreens::GUI_WinStreakExtraMoves;
    UIScreenBase* warning = GUIManager::ShowGUI(GUI_WinStreakExtraMoves);
    ASSERT_TRUE(warning);
    bool isAnswered = false;
    const std::function<void()> answer = [&isAnswered] { isAnswered = true; };
    // Both answers set the same flag, so neither may be called when the back key closes the
    // screen.
    warning->QueueInit({answer, answer, 10});
    Frames(60);
    Input::Post({.kind = WindowEvent::Kind::KeyDown, .position = {}, .text = std::string(Input::backKey)});
    Frames(60);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_WinStreakExtraMoves));
    EXPECT_FALSE(isAnswered);
}
