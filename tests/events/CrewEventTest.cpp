// Crews that come one after the other: letters, made-up crew-mates, medals and chests.
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>
#include <set>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/object/Template.h"
#include "events/crew/CrewEventManager.h"
#include "events/crew/CrewMessages.h"
#include "levels/MapArithmetic.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "tests/ScreenFlow.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

using namespace std::chrono_literals;
using Chest = CrewEventManager::Chest;
using std::chrono::sys_days;
using std::chrono::year;

namespace {

// The game with its crew event and twenty finished levels. As elsewhere Begin also serves as a
// restart in the middle of a case, and what the new managers know must then come from storage.
class CrewEvent : public PlayerTest {
  protected:
    CrewEvent() {
        Localization::SetLanguage("English");
        Clock::SetUtc(sys_days(year{2026} / 1 / 1) + 1h);
        Begin();
        // One second past the end of the crew that is running. The cases thus begin with nearly
        // the whole time of a crew ahead of them, whatever the date set above.
        MoveWallClock(crew->Window().end - NowOnTheWall() + 1s);  // a new crew has just come
    }
    ~CrewEvent() override { RemoteValues::ReturnToBuiltIn(); }

    // Sets launcher and crew to the new managers. Lambdas that capture this see the new ones too,
    // while copies of the pointers would not.
    void Begin() {
        StartGame();
        Object& managers = Object::Create("crew");
        managers.Add<StatsManager>();
        managers.Add<RewardChestManager>();
        launcher = &managers.Add<LevelLauncher>();
        crew = &managers.Add<CrewEventManager>();
        RemoteValues::LetAllRead();
        // Makes level 20 the newest, which Win and the cases below rely on.
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 20);
        Frames(1);
    }
    // Restarts with one setting changed. The group is taken from the built-in values each time, so
    // a change from an earlier call does not linger and exactly one value differs.
    void Begin(const char* key, const Json& value) {
        RemoteValues::ReturnToBuiltIn();
        Json settings = RemoteValues::Group("Crew Event");
        settings[key] = value;
        RemoteValues::Replace("Crew Event", settings);
        Begin();
    }
    // Plays a level without a board: it is selected, the letters are written into its result, and
    // the feature turns that result into a gain which it then earns. Level 7 stands for an old
    // one, where letters must not count.
    void Win(int letters, bool isNewest = true) {
        crew->SetInvited();
        launcher->SelectLevel(isNewest ? 20 : 7);
        PlayedLevel play;
        play.result.statistics.crewEventLettersEarned = letters;
        const Feature feature = CrewEventManager::AsFeature();
        feature.earn(feature.gain(play));
    }
    static void LookAtMap() { NotificationCenter::Post(NotificationType::ViewingMap); }
    // Lets the wall clock run on and then looks at the map, since the crew takes note of the time
    // when the map is viewed.
    void WaitOnMap(std::chrono::seconds time) {
        MoveWallClock(time);
        LookAtMap();
    }

    LevelLauncher* launcher = nullptr;
    CrewEventManager* crew = nullptr;
};

std::string ThemeAt(const CrewEventData& data, std::chrono::sys_seconds when) {
    return std::string(NameOf(data.getCurrentEvent(when).Letter_variation));
}

}  // namespace

TEST_F(CrewEvent, SeasonsTakeTurnsWithOrdinaryCrewsAndHolidaysComeFirst) {
    const CrewEventData& data = crew->Data();
    EXPECT_EQ(ThemeAt(data, sys_days(year{2020} / 1 / 20) + 12h), "lunar_new_year");
    EXPECT_EQ(ThemeAt(data, sys_days(year{2020} / 2 / 20) + 12h), "winter") << "the tenth";
    EXPECT_EQ(ThemeAt(data, sys_days(year{2020} / 2 / 26) + 12h), "regular") << "the eleventh";
    // Asked during the crew before, the event already names the theme of the one that runs on the
    // 20th.
    EXPECT_EQ(NameOf(data.getNextEvent(sys_days(year{2020} / 2 / 16) + 12h).Letter_variation), "winter");
    EXPECT_EQ(ThemeAt(data, sys_days(year{2045} / 2 / 20)), "regular");
    const auto late = sys_days(year{2045} / 2 / 20) + 17s;
    // A quarter of a century on, one second must still make a difference of exactly one second.
    // Rounding in the sum would give 0 or a larger step.
    EXPECT_EQ(data.Iteration(late).SecondsLeft(late) - data.Iteration(late).SecondsLeft(late + 1s), 1);
}

TEST_F(CrewEvent, AMonthOfCrewsPaysEachChestOnceAndBeginsEachAnew) {
    // Gathers the ids of the debts at the end. An id that turns up a second time means that a
    // chest was paid twice.
    std::set<std::string> chests;
    for (int iteration = 0; iteration < 6; ++iteration) {
        EXPECT_EQ(crew->TotalTilesWin(), 0) << iteration;
        LookAtMap();
        for (int day = 0; day < 5; ++day) {
            // Forty letters a day make 200 in five days. The thousand from the old level would
            // show at once in the total.
            Win(40);
            Win(1000, false);
            Begin();  // killed, without a word
            WaitOnMap(12h);
            // Collects until nothing is pending. The second call for the same chest must do
            // nothing, and the restart checks that the giving was stored and the chest is not
            // offered again.
            while (const auto chest = crew->pending_gift()) {
                crew->CollectChest(*chest);
                crew->CollectChest(*chest);
                EXPECT_TRUE(crew->IsGiven(*chest));
                Begin();
            }
            EXPECT_EQ(crew->TotalTilesWin(), 40 * (day + 1));
            // The last day needs no second half, as the jump below goes straight past the end of
            // the crew.
            if (day < 4) MoveWallClock(12h);
        }
        MoveWallClock(crew->Window().end - NowOnTheWall() + 1s);
    }
    for (const Debt& debt : Owed::Open()) EXPECT_TRUE(chests.insert(debt.id).second) << debt.id;
    // The debts of all six crews are still open here, three from each.
    EXPECT_EQ(chests.size(), 6U * 3) << "too few medals for the fourth";
}

TEST_F(CrewEvent, ChestsThatWereReachedOutlastTheCrew) {
    const auto greet = CrewEventManager::AsFeature().greet;
    greet(0);
    // Enough for two chests, as the last check shows.
    Win(260);
    greet(1);
    EXPECT_TRUE(Owed::Open().empty()) << "they wait on the ship";
    MoveWallClock(crew->Window().end - NowOnTheWall() + 1s);
    // Greeted twice, for the chests of the crew that left must be handed over once and not again
    // at the next greeting.
    for (int day = 0; day < 2; ++day) greet(1);
    EXPECT_EQ(Owed::Open().size(), 2U);
}

TEST_F(CrewEvent, ACrewThatIsCalledBackLeavesItsChests) {
    const Json settings = RemoteValues::Group("Crew Event");
    // Changes the settings of a running game, without a restart: the new group is put in place and
    // the crew is told to read it again.
    const auto read = [](const Json& group) {
        RemoteValues::Replace("Crew Event", group);
        RemoteValues::LetReadAgain(SettingsTurn::CrewEvent);
    };
    Win(260);
    for (int time = 0; time < 2; ++time) {
        // Switching off needs no other value in the group, and the chests that were reached are
        // owed at once.
        read({{"enabled", false}});
        EXPECT_FALSE(crew->Is_active());
        EXPECT_EQ(Owed::Open().size(), 2U);
        read(settings);
        // A crew that comes back still has its letters, and the second round of the loop shows
        // that its two chests are not owed again.
        EXPECT_EQ(crew->TotalTilesWin(), 260);
    }
    // A group that says only "enabled" lacks everything a crew needs. It is passed over, and the
    // crew that was running goes on.
    read({{"enabled", true}});
    EXPECT_TRUE(crew->Is_active()) << "nonsense changes nothing";
}

TEST_F(CrewEvent, ACrewThatIsCalledBackWhileTheGameIsClosedLeavesItsChests) {
    const auto greet = CrewEventManager::AsFeature().greet;
    greet(0);
    Win(260);
    // Off twice in a row, on again and off once more, with a restart before each. The two chests
    // must neither be lost nor doubled in any of the steps.
    for (const bool isOn : {false, false, true, false}) {
        Begin("enabled", isOn);
        greet(0);
        EXPECT_EQ(crew->Is_active(), isOn);
        EXPECT_EQ(Owed::Open().size(), 2U);
    }
}

TEST_F(CrewEvent, CrewMatesFollowThePlayerAndNeverFallBack) {
    LookAtMap();
    const std::vector<CrewEventBot> first = crew->CurrentBots();
    // The loops below index and compare both lists, so the case stops here if the crew has another
    // size.
    ASSERT_EQ(first.size(), 4U);
    std::set<std::string> names;
    for (const CrewEventBot& bot : first) {
        names.insert(bot.name);
        // On the first day the letters of a crew-mate lie within the bounds that it carries
        // itself.
        EXPECT_GE(bot.amount_letters, bot.first_day_letter_min);
        EXPECT_LE(bot.amount_letters, bot.first_day_letter_max);
    }
    EXPECT_EQ(names.size(), 4U);
    Win(100);
    WaitOnMap(72h);
    const std::vector<CrewEventBot> later = crew->CurrentBots();
    for (std::size_t i = 0; i < later.size(); ++i) {
        const CrewEventBot& bot = later[i];
        EXPECT_EQ(bot.name, first[i].name);
        // Here percentage is compared with numbers of letters: the amount lies around it, at most
        // first_day_letter_min below and less than that above.
        EXPECT_GE(bot.amount_letters, bot.percentage - bot.first_day_letter_min);
        EXPECT_LT(bot.amount_letters, bot.percentage + bot.first_day_letter_min);
    }
    EXPECT_EQ(crew->TotalBadgesWin(), 4) << "one from each, however long the player was away";
    Begin();
    // A restart must not roll the crew-mates' letters again. The third of them stands for the
    // rest.
    EXPECT_EQ(crew->CurrentBots()[2].amount_letters, later[2].amount_letters);
}

TEST_F(CrewEvent, AGivenMedalRestsOnceForItsTime) {
    const int friendly = crew->CurrentBots().front().id;
    const auto left = [this] { return crew->CurrentBots().front().SecondsToBadge(NowOnTheWall()); };
    EXPECT_EQ(left(), 0);
    crew->GiveBadge(friendly);
    MoveWallClock(100s);
    // A medal rests for 240 seconds, so 100 seconds later 140 are left.
    EXPECT_EQ(left(), 140);
    // Given again while it rests, which must not start the time anew. The next check would
    // otherwise find 140 and not 240 - 200 = 40.
    crew->GiveBadge(friendly);
    Begin();
    MoveWallClock(100s);
    EXPECT_EQ(left(), 40);
    // One second more than was left, and the result stops at 0 and does not become negative.
    MoveWallClock(41s);
    EXPECT_EQ(left(), 0);
}

TEST_F(CrewEvent, AGivenMedalRestsNoLongerAfterAFlightWest) {
    crew->GiveBadge(crew->CurrentBots().front().id);
    const CrewEventBot bot = crew->CurrentBots().front();
    EXPECT_EQ(bot.SecondsToBadge(NowOnTheWall()), 240);
    // Nine hours back on the wall clock would add 32400 seconds to the wait. A time left that is
    // longer than the rest can be is taken as none.
    EXPECT_EQ(bot.SecondsToBadge(NowOnTheWall() - 9h), 0);
}

TEST_F(CrewEvent, MedalsAreToldOfAsLongAsTheirGiversAreAboard) {
    const ScreenFlow flow;
    for (const bool haveLeft : {true, false}) {
        Begin();
        Object::Create("windows").Add<WindowsManager>();
        // Called once more because the WindowsManager joined after Begin had let the others read.
        RemoteValues::LetAllRead();
        StatsManager::Instance()->SetTotalWins(9);
        crew->SetInvited();
        LookAtMap();
        WaitOnMap(16h);
        EXPECT_GT(crew->TotalBadgesWin(), 0);
        // Only in the first round: the medals were won, but the crew that gave them is gone before
        // the windows have their turn.
        if (haveLeft) MoveWallClock(crew->Window().end - NowOnTheWall() + 1s);
        Frames(60);  // what waits comes soon after the start
        // The dialog is missing exactly when the crew has left.
        EXPECT_EQ(World::FindFirst<UICrewRewardDialog>() == nullptr, haveLeft);
    }
}

TEST_F(CrewEvent, MarksLettersOnTheNewestLevelOnly) {
    crew->Open();  // by the sign on the map, without an invitation
    const auto lettersAt = [this](int index) {
        // The launcher is given the id that belongs to the level's index, and join then writes
        // into the start how many letters are marked at once.
        launcher->SelectLevel(MapArithmetic::GetLeaderBoardIdForLevelIndex(index));
        LevelStart start;
        CrewEventManager::AsFeature().join(start);
        return start.crewLettersAtOnce;
    };
    EXPECT_EQ(lettersAt(20), 2);
    EXPECT_EQ(lettersAt(7), 0);
    // One above the newest level, so the crew does not take part yet.
    Begin("min_level", 21);
    EXPECT_EQ(lettersAt(20), 0);
}

TEST_F(CrewEvent, ACrewThatComesDuringALevelCountsFromTheNextOne) {
    crew->SetInvited();
    // The running level asks the features in this list, so without the entry the crew would have
    // no part in it.
    Features() = {CrewEventManager::AsFeature()};
    Template::Make("play/Level")->SetActive(true);
    const Json settings = RemoteValues::Group("Crew Event");
    const auto read = [](const Json& group) {
        RemoteValues::Replace("Crew Event", group);
        RemoteValues::LetReadAgain(SettingsTurn::CrewEvent);
    };
    read({{"enabled", false}});
    // In the first round the level begins without a crew, and the settings arrive during it: no
    // counter may appear. In the second the crew is there at the launch, and the level has one.
    for (const std::size_t counters : {0, 1}) {
        NotificationCenter::Post(NotificationType::UI_SelectedMapNode, 20);
        NotificationCenter::Post(NotificationType::LaunchLevel);
        read(settings);
        EXPECT_EQ(launcher->SummarizeRunningLevel()->collected.size(), counters);
    }
    // The list is shared by the whole program, and the next case must not find the crew in it.
    Features().clear();
}

TEST_F(CrewEvent, ABrokenOneStaysAshore) {
    // Shows that the built-in settings are sound, so that what fails below is due to the one value
    // changed.
    EXPECT_TRUE(crew->Is_active());
    for (const auto& [key, value] : std::vector<std::pair<const char*, Json>>{
             {"event_duration", 0},
             {"milestones_letters", ""},
             {"dates_table", R"({"DataTables": [{"type": "regular", "id": "regular", "initial_date": "soon"}]})"},
             {"bots_behavior", R"({"bots": []})"},
             {"chest2_reward", "nonsense"}}) {
        // Every round begins with the built-in group and spoils a single value: a duration of
        // nothing, no milestones, a date that is none, no crew-mates or a reward that cannot be
        // read. One is enough to keep the whole crew away.
        Begin(key, value);
        EXPECT_FALSE(crew->Is_active()) << key;
    }
}
