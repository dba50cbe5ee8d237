// A month in the leagues, beside a server that answers late, twice and wrongly.
#include "events/letterrush/LetterRushManager.h"

#include <atomic>
#include <nlohmann/json.hpp>
#include <random>

#include "core/settings/RemoteValues.h"
#include "events/letterrush/LetterRushLeaderboard.h"
#include "events/letterrush/UILetterRushInterstitialDialog.h"
#include "play/chests/RewardChestManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/launch/PlayedLevel.h"
#include "tests/PowerCut.h"
#include "tests/social/OnlineTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using namespace SRResources::CanvasScreens;
using namespace std::chrono_literals;
using enum LetterRushLeague;

namespace {

// Must equal durationHours in Configure, as firstPeriod must equal dateStart: the tests reckon
// period numbers and ends from these two, the game from the settings.
constexpr std::chrono::hours period{84};
constexpr auto firstPeriod = std::chrono::sys_days(std::chrono::year{2018} / 7 / 30);

// Plays the game against a server world whose clock is in the test's hands too. A test wins
// letters with WinLevel, awaits the seat with IsSeated, alters the server's row with Spell, ends
// the period and asks for the result with Check. Answers come in while frames run, so an outcome
// is awaited with FramesUntil instead of being read at once.
class LetterRush : public OnlineTest {
  protected:
    LetterRush() {
        // One hour into period 600, so 83 hours remain and a small step in time crosses no
        // boundary.
        MoveTo(firstPeriod + 600 * period + 1h);
        world->now = [] { return std::chrono::sys_seconds(std::chrono::seconds(serverTime.load())); };
        Configure({});
        SetOnline(true);
        EXPECT_TRUE(Settle());
        Begin();
    }
    // Replaced settings outlive the fixture, and the next test would begin with them.
    ~LetterRush() override { RemoteValues::ReturnToBuiltIn(); }

    // Lays the changes over a full set of working values, so a test names just what it alters. The
    // manager takes them up at the next Begin.
    static void Configure(const Json& changes) {
        Json settings = {{"isEnabled", true},
                         {"dateStart", "2018-07-30T00:00:00"},
                         {"durationHours", 84},
                         {"promotionThreshold", 10},
                         {"demotionThreshold", 25},
                         {"maxPlacementRank", 5},
                         {"numLettersForEngagement", 20},
                         {"engagementChest", "joker,1"},
                         {"whenToShowInterstitial", "12,24,36,50"},
                         {"insterstitialEnabled", true},
                         {"insterstitialMaxPerDay", 2}};
        // The chests of the places hold the same prize in the five leagues, so no test depends on
        // the exact rank that was reached.
        for (const char* league : {"copper", "bronze", "silver", "gold", "diamond"}) {
            for (const char* place : {"1", "2", "3", "Placement"}) settings[Text(league, "Chest", place)] = "coins,5";
        }
        // Configure({}) passes a null value, not an empty object, and update would throw on it.
        if (changes.is_object()) settings.update(changes);
        RemoteValues::ReturnToBuiltIn();
        RemoteValues::Replace("Letter Rush", settings);
    }
    // Replaces the manager alone, as if it had been started again: preferences, server and open
    // debts stay. Tests call it after Configure, or to see what a new manager still knows.
    void Begin() {
        // The pointer must be null or alive here. Whoever ends the whole game has to clear it
        // first, as the power cut test does.
        if (rush) rush->Host().DestroyNow();
        if (!RewardChestManager::Find()) {
            Object& managers = Object::Create("level");
            managers.Add<RewardChestManager>();
            managers.Add<LevelLauncher>().SelectLevel(9);
        }
        rush = &Object::Create("rush").Add<LetterRushManager>();
        RemoteValues::LetAllRead();
        RunFrame();
        // Nine is the least that opens the leagues: with 8, WhoHasNoLeagueYetHearsWhy is told of
        // level 10 instead. It is posted last, when the new manager can hear it.
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 9);
    }
    // Moves the game's clock and the server's together. If one lagged behind, the two would
    // disagree about which period is running.
    void MoveTo(std::chrono::sys_seconds time) {
        Clock::SetUtc(time);
        serverTime = time.time_since_epoch().count();
    }
    // A whole period further, so the hour within it stays: one hour into 600 becomes one hour into
    // 601.
    void EndPeriod() { MoveTo(NowUtc() + period); }

    // Plays a level of one word, whose length is the number of letters won: "abcdefg" gives 7. The
    // letters are merely at stake until earn takes what gain has reckoned.
    void WinLevel(std::string_view word) {
        NotificationCenter::Post(NotificationType::GameStart);
        NotificationCenter::Post(NotificationType::WordMatched, word);
        const Feature feature = LetterRushManager::AsFeature();
        // Lives until the closing brace, so it spans both gain and earn.
        const Preferences::Transaction together;
        feature.earn(feature.gain({}));
    }
    std::string User() const { return LeagueSeat::UserId(); }
    bool IsSeated() {
        return FramesUntil([&] { return rush->Seat().HasLeaderboard(); });
    }
    // Adds letters to the server's row behind the game's back. 100'000 puts the player ahead of
    // the others; 0 leaves him at the bottom.
    void Spell(int letters) {
        world->ChangePlayer(User(), [&](Player& player) { player.leagueLetters += letters; });
    }
    // Asks for the result of an ended period and tells whether it was a new one. The callback has
    // to come even when there is nothing to tell or no connection, or the expectation inside
    // fails.
    bool Check() {
        bool hasEnded = false, hasCome = false;
        rush->CheckForRewards([&](bool isNew) {
            hasEnded = true;
            hasCome = isNew;
        });
        EXPECT_TRUE(FramesUntil([&] { return hasEnded; }));
        // Thirty more frames, with at least 6 ms of real time, let a second or late answer arrive
        // before the caller looks at chests and leagues.
        for (int i = 0; i < 30; ++i) RunFrame(0.01), usleep(200);
        return hasCome;
    }
    // Counts chests that are still owed. The tests open none, so the number grows from period to
    // period.
    static std::size_t ChestsOf(ChestType type) {
        const auto isIt = [type](const Debt& debt) { return debt.isChest && debt.reward.chestMaterial == type; };
        return static_cast<std::size_t>(std::ranges::count_if(Owed::Open(), isIt));
    }

    static inline std::atomic<long long> serverTime = 0;  // the server may still ask when a test has ended
    LetterRushManager* rush = nullptr;
};

// Exactly numLettersForEngagement, so a single win ends the engagement phase.
constexpr std::string_view twentyLetters = "abcdefghijklmnopqrst";

}  // namespace

TEST_F(LetterRush, TwentyLettersWinASeatAmongThirtyPlayers) {
    WinLevel("abcdefg");
    EXPECT_EQ(rush->EngagementPhaseProgress(), 7);
    EXPECT_TRUE(rush->IsInEngagementPhase());
    WinLevel(twentyLetters);
    EXPECT_FALSE(rush->IsInEngagementPhase());
    EXPECT_EQ(ChestsOf(ChestType::letterRushEngagementChest), 1u);
    ASSERT_TRUE(IsSeated());
    WinLevel("abcdefg");
    // Exactly 7: the phase took 7 + 20 = 27 letters, and the surplus of 7 isn't carried into the
    // league.
    ASSERT_TRUE(FramesUntil([&] { return world->FindPlayer(User())->leagueLetters == 7; }));
    LeagueSeat::Scores scores;
    rush->Seat().GetLeaderboardScores([&](const auto& come) { scores = come; });
    ASSERT_TRUE(FramesUntil([&] { return scores.has_value(); }));
    EXPECT_EQ(scores->size(), 30u);
    EXPECT_EQ(std::ranges::count(*scores, User(), &EventLeaderboardScore::userId), 1);
}

TEST_F(LetterRush, ASeatIsExplainedWhileThereAreLeagues) {
    // Off comes first, because the second pass leaves a screen open that would spoil a check for
    // none.
    for (const bool isOn : {false, true}) {
        Configure({{"isEnabled", isOn}});
        Begin();
        QXPrefs::SetString("LetterRushSeatChest", "an opened chest");
        rush->ShowEngagementChestAfterGameWon();
        EXPECT_EQ(ScreenStack::IsAnyOpen(), isOn);
    }
    GUIManager::DisableGUI(GUI_LetterRushInterstitialDialog);
}

// Who leaves the list and comes back gets two answers, and his row may have been on its way.
TEST_F(LetterRush, TheListIsWholeHoweverItIsVisited) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    // A former place gives the player's row a way to travel. The list must not be scrolled
    // meanwhile, which is the state that the visits below interrupt.
    QXPrefs::SetInt(LetterRushManager::previousPositionKey, 15);
    GUIManager::ShowGUI(GUI_LetterRushLeaderboardDialog);
    Object& list = World::FindFirst<LetterRushLeaderboard>()->Host();
    // No frame runs between off and on, so a visit can begin before the answer to the former one
    // has been handled.
    const auto visitAgain = [&list] {
        list.SetActive(false);
        list.SetActive(true);
    };
    const TouchArea& window = *list.GetInChildren<ScrollView>()->Host().Get<TouchArea>();
    ASSERT_TRUE(FramesUntil([&] { return !window.IsEnabled(); })) << "the row travels";
    visitAgain();
    visitAgain();
    const auto rows = [&list] { return list.GetAllInChildren<LetterRushLeaderboardItem>().size(); };
    EXPECT_TRUE(FramesUntil([&] { return rows() == 31; })) << "thirty, and the player's own below them";
    // The interrupted journey had switched the window's touch off; it must not stay so.
    EXPECT_TRUE(window.IsEnabled()) << "it can be scrolled";
    GUIManager::DisableGUI(GUI_LetterRushLeaderboardDialog);
}

TEST_F(LetterRush, AListThatDidntComeComesWhileThePlayerLooks) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    // Two ways to get no list: there is no connection, or the server answers with nonsense. In
    // both the dialog stays open and must recover by itself.
    for (const bool hasConnection : {false, true}) {
        if (hasConnection) {
            server.Order("/SocialPlatform/DbScripts_2_15/GetEventLeaderboardScores.php", DevFault::Nonsense);
        }
        SetOnline(hasConnection);
        GUIManager::ShowGUI(GUI_LetterRushLeaderboardDialog);
        Object& list = World::FindFirst<LetterRushLeaderboard>()->Host();
        const auto isTold = [] { return World::Find("notice") != nullptr; };
        ASSERT_TRUE(FramesUntil(isTold)) << hasConnection;
        SetOnline(true);
        const auto rows = [&list] { return list.GetAllInChildren<LetterRushLeaderboardItem>().size(); };
        // Both at once: a full list under a notice that stays would not do.
        EXPECT_TRUE(FramesUntil([&] { return rows() == 31 && !isTold(); })) << hasConnection;
        GUIManager::DisableGUI(GUI_LetterRushLeaderboardDialog);
    }
}

TEST_F(LetterRush, ALeagueMayEndWhileThePlayerLooksAtIt) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    Spell(100'000);
    GUIManager::ShowGUI(GUI_LetterRushLeaderboardDialog);
    Object& list = World::FindFirst<LetterRushLeaderboard>()->Host();
    const auto rows = [&list] { return list.GetAllInChildren<LetterRushLeaderboardItem>().size(); };
    ASSERT_TRUE(FramesUntil([&] { return rows() == 31; }));
    EndPeriod();
    // The test never calls CheckForRewards here; with the dialog open, running frames must be
    // enough to bring the result. Then the rows of the ended league have to go.
    EXPECT_TRUE(FramesUntil([&] { return rush->Seat().LastResult().has_value(); }));
    EXPECT_TRUE(FramesUntil([&] { return rows() == 0; }));
    GUIManager::DisableGUI(GUI_LetterRushLeaderboardDialog);
}

TEST_F(LetterRush, LettersThatAreWonOfflineReachTheLeagueLater) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    SetOnline(false);
    // Ordered while offline, so the first attempt after the connection returns already meets the
    // wrong answer.
    server.Order("/SocialPlatform/DbScripts_2_15/IncrementEventLeaderboardProgress.php", DevFault::Wrong);
    WinLevel("abcdefg");
    EXPECT_FALSE(Check());
    SetOnline(true);
    EXPECT_FALSE(Check()) << "they don't get through yet";
    server.CancelOrders();
    EXPECT_FALSE(Check());
    WinLevel("abc");
    // 7 + 3: the letters that were held back are added to the new ones, neither dropped nor
    // replaced by them.
    EXPECT_TRUE(FramesUntil([&] { return world->FindPlayer(User())->leagueLetters == 10; }));
}

TEST_F(LetterRush, LettersWhoseAnswerIsLostCountOnce) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    server.Order("/SocialPlatform/DbScripts_2_15/IncrementEventLeaderboardProgress.php", DevFault::Broken);
    WinLevel("abcdefg");
    EXPECT_TRUE(FramesUntil([&] { return world->FindPlayer(User())->leagueLetters == 7; }));
    // The server has counted the 7, but the game hasn't heard so and may send them again during
    // these checks. Counted twice they would make 14, and the 10 awaited below would never come.
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(Check());
    WinLevel("abc");
    EXPECT_TRUE(FramesUntil([&] { return world->FindPlayer(User())->leagueLetters == 10; }));
}

TEST_F(LetterRush, LettersAfterTheEndCountForTheNextSeat) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    EndPeriod();
    // The game still holds the seat of the ended period when this word is won.
    WinLevel("abcdefg");
    EXPECT_TRUE(FramesUntil([&] { return rush->IsInEngagementPhase(); }));
    EXPECT_EQ(rush->EngagementPhaseProgress(), 7);
}

TEST_F(LetterRush, SoDoThoseThatAreWonOffline) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    EndPeriod();
    SetOnline(false);
    WinLevel("abcdefg");
    WinLevel("abc");
    SetOnline(true);
    // Asks again on each pass of the wait, often before the last answer is in. The 7 + 3 letters
    // must still be moved to the new phase just once.
    EXPECT_TRUE(FramesUntil([&] {
        rush->CheckForRewards();
        return rush->IsInEngagementPhase();
    }));
    EXPECT_EQ(rush->EngagementPhaseProgress(), 10);
}

TEST_F(LetterRush, AnotherPlayerOnTheDeviceTakesASeatOfHisOwn) {
    WinLevel(twentyLetters);
    ASSERT_TRUE(IsSeated());
    QXPrefs::SetString(SocialManager::serverIdKey, world->Register("another phone", "").id);
    // True at once, without a frame: a seat belongs to a user, not to the device.
    EXPECT_FALSE(rush->Seat().HasLeaderboard());
    WinLevel("abcdefg");
    // Seven letters are enough for a seat this time, since the engagement phase was already
    // completed on this device.
    EXPECT_TRUE(FramesUntil([&] { return world->FindPlayer(User())->leagueLetters == 7; }));
}

TEST_F(LetterRush, ASeatOnThePlayersOtherDevicePaysHereToo) {
    // The row is written on the server alone; this device has won no letters. The second pass has
    // none in the league either, because a last place is a result too.
    for (const int results : {1, 2}) {
        world->ChangePlayer(User(), [&](Player& player) {
            player.league = "copperLIVE";
            // Whole periods since the first one; the division drops the odd hour, so the first
            // pass gives 600 and the second 601.
            player.leaguePeriod = (NowUtc() - firstPeriod) / period;
            player.leagueLetters = results == 1 ? 100'000 : 0;
        });
        EndPeriod();
        EXPECT_TRUE(Check()) << results;
        EXPECT_FALSE(Check()) << results;
    }
}

TEST_F(LetterRush, LettersOfTheEndlessModeAreForNoLeague) {
    const auto isAtStake = [] {
        // Starts a fresh level, so that the second call doesn't find the word of the first still
        // at stake.
        NotificationCenter::Post(NotificationType::GameStart);
        NotificationCenter::Post(NotificationType::WordMatched, twentyLetters);
        return !LetterRushManager::AsFeature().stake().empty();
    };
    EXPECT_TRUE(isAtStake());
    // The hook is static and must be put back. The check between is an EXPECT, which goes on after
    // a failure and so reaches the line that does it.
    const auto usual = std::exchange(LevelLauncher::isEndless, [] { return true; });
    EXPECT_FALSE(isAtStake());
    LevelLauncher::isEndless = usual;
}

TEST_F(LetterRush, WhoHasNoLeagueYetHearsWhy) {
    struct Ear {
        // The listener is registered by address, hence the removal in the destructor: ear is a
        // local and is gone when the test ends.
        Ear() { NotificationCenter::AddListener({this, &Ear::Hear}, NotificationType::UI_ShowModalDialog); }
        ~Ear() { NotificationCenter::RemoveReceiver(this); }
        void Hear(const Notification& note) { heard = note.Get<ModalDialogInfo>().textKey; }
        std::string heard;
    } ear;
    const auto leads = [&ear] {
        ear.heard.clear();
        return LetterRushManager::AsFeature().leadToLeague();
    };
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 8);
    EXPECT_FALSE(leads());
    EXPECT_NE(ear.heard.find("10"), std::string::npos) << ear.heard;
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 9);
    EXPECT_FALSE(leads());
    EXPECT_EQ(ear.heard, "") << "a screen of its own tells of the letters";
    server.Order("/SocialPlatform/DbScripts_2_15/GetEventLeaderboardId.php", DevFault::Nonsense);
    WinLevel(twentyLetters);
    ASSERT_TRUE(FramesUntil([&] { return Asked("GetEventLeaderboardId") == 1; }));
    // The request has gone out; now its nonsense gets time to be read. Otherwise the missing seat
    // below might just mean that no answer had come yet.
    for (int i = 0; i < 30; ++i) RunFrame(0.01), usleep(200);
    ASSERT_FALSE(rush->Seat().HasLeaderboard());
    EXPECT_FALSE(leads());
    EXPECT_EQ(ear.heard, "letterRush.waitingForLetters");
    ASSERT_TRUE(IsSeated()) << "whoever looks for it asks again";
    EXPECT_TRUE(leads());
}

TEST_F(LetterRush, AMonthOfPeriodsPaysAndMovesOnceEach) {
    struct Period {
        int letters;
        LetterRushLeague after;
        bool hasChest;
        std::optional<DevFault> fault;
    };
    // From copper the way is bronze, silver, bronze, silver, gold, diamond, diamond, gold. The
    // third and eighth period have no letters, so they lead down without a chest; the seventh is
    // won in diamond, which has no league above it.
    constexpr Period month[] = {
        {100'000, bronze, true, DevFault::Twice},   {100'000, silver, true, DevFault::Broken},
        {0, bronze, false, DevFault::Nonsense},     {100'000, silver, true, DevFault::Wrong},
        {100'000, gold, true, DevFault::Slow},      {100'000, diamond, true, DevFault::Nonsense},
        {100'000, diamond, true, DevFault::Broken}, {0, gold, false, {}}};
    std::size_t chests = 0;
    for (const Period& one : month) {
        SCOPED_TRACE(one.letters);
        WinLevel(twentyLetters);
        ASSERT_TRUE(IsSeated());
        Spell(one.letters);
        EXPECT_FALSE(Check()) << "it isn't over";
        EndPeriod();
        // Ordered after the period's end, so that the faults meet the requests that pay and
        // acknowledge, not the earlier Check. The count of 1 lets a later visit succeed.
        for (const char* script : {"CheckForEventLeaderboardRewards.php", "ResetEventLeaderboardLastPos.php"}) {
            if (one.fault) server.Order(Text("/SocialPlatform/DbScripts_2_15/", script), *one.fault, 1);
        }
        int results = 0;
        // Five visits must report one new result between them. The manager is replaced after the
        // third, so what was paid has to be known from more than its memory.
        for (int visit = 0; visit < 5; ++visit) {
            results += Check();
            if (visit == 2) Begin();
        }
        EXPECT_EQ(results, 1);
        EXPECT_EQ(rush->Seat().CurrentLeague(), one.after);
        chests += one.hasChest;
        // Gold is the chest's material, not the league: a win in copper adds one as well.
        // Engagement chests have a type of their own and don't count.
        EXPECT_EQ(ChestsOf(ChestType::gold), chests);
        EXPECT_TRUE(rush->IsInEngagementPhase());
        EXPECT_EQ(rush->EngagementPhaseProgress(), 0);
        EXPECT_TRUE(world->FindPlayer(User())->league.empty()) << "the server knows that it is known";
    }
}

// The server forgets a place once it has heard that the game knows it: its chest is there.
TEST_F(LetterRush, ChestsOutliveAPowerCut) {
    EndGame();
    PowerCut power(folder);
    const auto begin = [this] {
        // EndGame has taken the manager with it, and Begin would otherwise destroy it a second
        // time.
        rush = nullptr;
        StartOn("phone");
        EXPECT_TRUE(Settle());
        Begin();
    };
    begin();
    std::mt19937 random(3);
    int told = 0;
    for (std::size_t round = 0, rounds = static_cast<std::size_t>(PowerCut::Rounds(12)); round < rounds; ++round) {
        // What a cut would leave is taken before EndGame, so nothing that is written on an orderly
        // way out can help. It is put back before the game starts again. Zero frames is a valid
        // count and cuts at once.
        const auto playUntilTheCut = [&](auto frames) {
            for (; frames > 0; --frames) {
                RunFrame(0.01);
                usleep(100);
            }
            const PowerCut::Files left = power.Left();
            EndGame();
            power.Leave(left);
            begin();
        };
        WinLevel(twentyLetters);
        playUntilTheCut(random() % 40);
        // The cut may have lost the first twenty letters, so they are won again. If they had
        // survived, these go to the league, where 100'000 more make them irrelevant.
        WinLevel(twentyLetters);
        ASSERT_TRUE(IsSeated());
        Spell(100'000);
        EndPeriod();
        rush->CheckForRewards();
        playUntilTheCut(random() % 40);
        // Counts the rounds in which the server has already forgotten the seat. Without at least
        // one, the test would not have met the case it is for.
        told += world->FindPlayer(User())->league.empty();
        for (int visit = 0; visit < 3; ++visit) Check();
        // One more per round: a lower number is a chest that was lost, a higher one a chest that
        // was paid twice.
        ASSERT_EQ(ChestsOf(ChestType::gold), round + 1) << "cut " << round;
    }
    EXPECT_GT(told, 0);
}

TEST_F(LetterRush, PlacesLeadUpAndDownWithinTheLeagues) {
    // A rank equal to a threshold already counts: 40 leads up and 85 down, while 84 stays. At the
    // ends, diamond and copper keep their player.
    LetterRushData data{.PromotionThreshold = 40, .DemotionThreshold = 85};
    struct Case {
        LetterRushLeague league;
        int rank;
        LetterRushLeague after;
    };
    for (const auto& [league, rank, after] :
         {Case{gold, 40, diamond}, Case{diamond, 40, diamond}, Case{copper, 85, copper}, Case{bronze, 85, copper},
          Case{silver, 84, silver}}) {
        EXPECT_EQ(data.LeagueAfter(league, rank), after) << NameOf(league) << " " << rank;
    }
}

// The visits come 0, 1, 13, 14, 54 and 74 hours after the first. The third has passed the mark of
// 12 and the fifth those of 24, 36 and 50. At 75 hours into the period the last is still inside
// its 84.
TEST_F(LetterRush, InvitesOnceAPeriodAndAgainAfterSomeHours) {
    struct Visit {
        std::chrono::hours after;
        bool isInvited;
    };
    // 24, 36 and 50 hours have passed at the last but one: that counts once.
    for (const auto& [after, isInvited] :
         {Visit{0h, true}, Visit{1h, false}, Visit{12h, true}, Visit{1h, false}, Visit{40h, true}, Visit{20h, false}}) {
        MoveTo(NowUtc() + after);
        EXPECT_EQ(UILetterRushInterstitialDialog::IsDue(), isInvited) << after.count();
    }
    EndPeriod();
    EXPECT_TRUE(UILetterRushInterstitialDialog::IsDue());
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 4);
    // A new period would bring an invitation of its own, so the refusal below is due to the four
    // levels.
    EndPeriod();
    EXPECT_FALSE(UILetterRushInterstitialDialog::IsDue()) << "he has other things to learn";
}

TEST_F(LetterRush, StaysOffWithoutPeriodsAndTakesNoErrorPageForALeague) {
    EXPECT_FALSE(IsLeaderboardId(std::string(99, 'x')));
    EXPECT_TRUE(IsLeaderboardId(std::string(100, 'x')));
    // Long enough with 206 characters, so length alone must not decide.
    EXPECT_FALSE(IsLeaderboardId("<html>" + std::string(200, 'x')));
    // isEnabled stays true in both, since Configure merges. A period without length or without a
    // start has to keep the leagues off by itself.
    for (const Json& broken : {Json{{"durationHours", 0}}, Json{{"dateStart", "soon"}}}) {
        Configure(broken);
        Begin();
        EXPECT_FALSE(rush->IsEnabled()) << JsonText(broken);
        WinLevel(twentyLetters);
        EXPECT_EQ(rush->EngagementPhaseProgress(), 0);
    }
}
