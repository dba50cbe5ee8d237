/*
 * Checks a level's way from the map node to its recorded result: launch, verdict, statistics,
 * boosts, piggy bank and the features that join in. Several tests repeat the final message to show
 * that a result counts once. A win can also be cut off after the last goal; then
 * FinishInterruptedWin completes the level and SettleInterruptedWin pays the features afterwards.
 * Features() is a shared list, so a test that fills it empties it at the end.
 */
#include "play/launch/LevelLauncher.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/launch/Feature.h"
#include "player/piggybank/PiggyBankData.h"
#include "player/stats/StatsManager.h"
#include "player/words/InvalidWordsManager.h"
#include "tests/player/PlayerTest.h"

using enum NotificationType;

class Launcher : public PlayerTest {
  protected:
    Launcher() { Begin(); }
    // Kept apart from the constructor so that a test can build everything again after a restart.
    // It also renews the three pointers, which would otherwise still point to the objects from
    // before.
    void Begin() {
        stats = &Object::Create("stats").Add<StatsManager>();
        launcher = &Object::Create("launcher").Add<LevelLauncher>();
        Object* board = Template::Make("play/Level");
        board->SetActive(true);
        view = board->Get<LevelView>();
    }

    // Takes a map node, not a level number. Past the gate at node 40 the two differ: node 41 is
    // level index 40.
    void Launch(int node) {
        NotificationCenter::Post(UI_SelectedMapNode, node);
        NotificationCenter::Post(LaunchLevel);
    }

    // Spells a word three times, then scores until all goals are met. The loop ends only if
    // matches and points can meet whatever is left, so a level with another kind of goal would
    // hang here. The frame at the end lets the game notice.
    void MeetAllGoals() {
        LevelProgress& progress = view->Level()->progress;
        for (int i = 0; i < 3; ++i) progress.objectives.CountWord("dog");
        while (!progress.AreAllObjectivesMet()) progress.AddToScore(StatType::Match3, 3, {});
        Frames(1);
    }

    StatsManager* stats;
    LevelLauncher* launcher;
    LevelView* view;
};

TEST_F(Launcher, TheGateHoldsNoLevel) {
    // Up to the gate, node and index are the same. The gate itself gives -1, and behind it the
    // index is one lower.
    for (const auto& [node, level] : {std::pair{39, 39}, {40, -1}, {41, 40}}) {
        NotificationCenter::Post(UI_SelectedMapNode, node);
        EXPECT_EQ(launcher->CurrentLevelIndex(), level);
    }
    Launch(40);
    EXPECT_FALSE(launcher->IsPlayingALevel());
}

TEST_F(Launcher, AForfeitedLevelLeavesItsResultAndNoLossOfItsOwn) {
    Launch(1);
    ASSERT_TRUE(launcher->IsPlayingALevel());
    // While the level runs there is no last play; it appears with the result.
    EXPECT_FALSE(launcher->LastPlay());
    // Posted without a verdict from the level, as when a player leaves. The play is counted, but
    // not as a loss in that level.
    NotificationCenter::Post(GameLost);
    NotificationCenter::Post(KillLevel);
    EXPECT_FALSE(launcher->IsPlayingALevel());
    ASSERT_TRUE(launcher->LastPlay());
    EXPECT_EQ(launcher->LastPlay()->levelIndex, 1);
    EXPECT_FALSE(launcher->LastPlay()->result.won);
    EXPECT_FALSE(launcher->LastPlay()->result.objectives.empty());
    EXPECT_EQ(stats->GetNumLostForLevel(1), 0);
    EXPECT_EQ(stats->TotalPlays(), 1);
}

TEST_F(Launcher, BoostsThatWaitForTheEndOfALessonComeBackFromALevelThatEndsInIt) {
    constexpr auto boost = VorlandexInventoryItem::beginWithGem;
    // A level that ends within the lesson gives the boost back, so one is left. After the lesson
    // the boost counts as used, and none is left.
    for (const auto& [isLessonOver, left] : {std::pair{false, 1}, {true, 0}}) {
        // Makes it exactly one in both rounds, whatever the round before left behind.
        inventory->AddToItem("test", boost, 1 - inventory->GetItemCount(boost));
        inventory->ToggleEquip(boost);
        // Takes the boost out of the inventory before the launch, so one that is there at the end
        // has been returned.
        inventory->ConsumeEquipItems(false);
        Launch(5);
        ASSERT_TRUE(view->Level()->tutorial.IsRunning());
        if (isLessonOver) view->Level()->tutorial.Finish();
        NotificationCenter::Post(GameLost);
        NotificationCenter::Post(KillLevel);
        EXPECT_EQ(inventory->GetItemCount(boost), left);
    }
}

TEST_F(Launcher, TheFurthestLevelOfTheJourneyIsReachedAsItBegins) {
    // Going back to node 1 keeps the 3 reached before. Node 41 gives 41, not 42, because the gate
    // is no level.
    for (const auto& [node, furthest] : {std::pair{0, 1}, {2, 3}, {1, 3}, {41, 41}}) {
        Launch(node);
        EXPECT_EQ(StatsManager::FurthestLevel(), furthest) << node;
    }
}

TEST_F(Launcher, AWonLevelIsFrozenAndRecordedOnce) {
    Launch(0);
    view->Level()->ending.Decide(true);  // posts GameWon
    // The verdict has posted this message already, so the second one must change neither the wins
    // in total nor those of the level.
    NotificationCenter::Post(GameWon);
    ASSERT_TRUE(launcher->LastPlay());
    EXPECT_TRUE(launcher->LastPlay()->result.won);
    EXPECT_EQ(stats->TotalWins(), 1);
    EXPECT_EQ(stats->GetNumWonForLevel(0), 1);
}

TEST_F(Launcher, IntoThePiggyBankFallsOnlyWhatFits) {
    NotificationCenter::Post(NumOfLevelsCompleted, PiggyBankData::MinLevel());
    // Leaves room for two coins.
    PiggyBankData::Fill(PiggyBankData::MaxValue() - 2);
    // The number is both the node to launch and the coins that should fall. Gold would bring 1 + 2
    // + 3 = 6, but two fit, so the first win fills the bank and the second finds it full.
    for (const std::size_t falling : {2, 0}) {  // one for the first star, one of two for the second
        Launch(static_cast<int>(falling));
        LevelProgress& progress = view->Level()->progress;
        while (progress.Score() < launcher->CurrentLevel().goldThreshold) progress.AddToScore(StatType::Match3, 3, {});
        view->Level()->ending.Decide(true);
        EXPECT_EQ(launcher->LastPlay()->banked.size(), falling);
        EXPECT_EQ(PiggyBankData::Bank(), PiggyBankData::MaxValue());
    }
}

TEST_F(Launcher, RefusedWordsAreRememberedAtTheLevelsEnd) {
    Launch(0);
    // The same word twice, which is remembered as one.
    view->Level()->progress.statistics.wordsSpelledIncorrectly = {"dgo", "dgo"};
    NotificationCenter::Post(GameLost);
    EXPECT_EQ(InvalidWordsManager::Instance().GetNumOfInvalidWords(), 0) << "the level was left";
    // Only a level played to its verdict passes its refused words on; the bare message above did
    // not.
    view->Level()->ending.Decide(false);
    EXPECT_EQ(InvalidWordsManager::Instance().GetNumOfInvalidWords(), 1);
}

TEST_F(Launcher, FeaturesJoinALevelAndSettleItOnce) {
    std::vector<int> settled;
    // A feature with nothing but a name shows that each of the functions may be left out.
    Features() = {{.name = "quiet"},
                  {.name = "crew",
                   .join = [](LevelStart& start) { start.crewLettersAtOnce = 2; },
                   .describe = [](PlayedLevel& play) { play.collected.push_back({.picture = {}, .amount = 7}); },
                   .settle = [&](const PlayedLevel& play) { settled.push_back(play.collected.at(0).amount); }}};
    Launch(0);
    EXPECT_EQ(view->Level()->start.crewLettersAtOnce, 2);
    // A summary of the running level asks the feature to describe itself but doesn't settle
    // anything.
    EXPECT_EQ(launcher->SummarizeRunningLevel()->collected.size(), 1u);
    EXPECT_TRUE(settled.empty());
    view->Level()->ending.Decide(true);
    NotificationCenter::Post(GameWon);
    // One entry despite two messages, and its 7 is what describe had put into the play.
    EXPECT_EQ(settled, std::vector{7});
    Features().clear();
}

TEST_F(Launcher, AWinKeptByAnEarlierVersionBringsItsStarsAndLettersForTheCrew) {
    int stars = 0, crewLetters = 0;
    Features() = {{.name = "stars",
                   .gain = [](const PlayedLevel& play) { return play.NewStars(); },
                   .earn = [&](int more) { stars += more; }},
                  {.name = "crew",
                   .gain = [](const PlayedLevel&) { return 0; },  // without its settings
                   .earn = [&](int more) { crewLetters += more; }}};
    // The last number holds the letters for the crew. They must arrive although the feature's own
    // gain reckons 0 here.
    QXPrefs::SetString("LevelWithMetObjectives", "0,999999,7");
    launcher->FinishInterruptedWin();
    LevelLauncher::SettleInterruptedWin();
    EXPECT_EQ(stars, 3);
    EXPECT_EQ(crewLetters, 7);
    Features().clear();
}

TEST_F(Launcher, AGameThatEndsAfterTheLastGoalKeepsAllThatTheLevelBrings) {
    int stars = 0, letters = 0;
    Features() = {{.name = "stars",
                   .gain = [](const PlayedLevel& play) { return play.NewStars(); },
                   .earn = [&](int more) { stars += more; }},
                  {.name = "letters",
                   .gain = [](const PlayedLevel&) { return StatsManager::NumOfLevelsCompleted() == 0 ? 12 : 0; },
                   .earn = [&](int more) { letters += more; }}};
    Launch(0);
    // The goals are met but no verdict follows, so nothing has been paid when the game ends.
    MeetAllGoals();
    EXPECT_EQ(letters, 0);
    // Starts the game anew, as after it was closed. What the win brings must survive this without
    // the old launcher and board.
    StartGame();
    Begin();
    launcher->FinishInterruptedWin();
    EXPECT_EQ(stats->NumOfLevelsCompleted(), 1) << "at once";
    EXPECT_EQ(letters, 0);
    // Called twice to show that the gains are paid once: one star and not two, 12 letters and not
    // 24.
    for (int i = 0; i < 2; ++i) LevelLauncher::SettleInterruptedWin();
    EXPECT_EQ(stars, 1) << "once the settings are there";
    EXPECT_EQ(letters, 12);
    Features().clear();
}

TEST_F(Launcher, AnEventThatEndsAmidTheBonusesStillGetsTheWin) {
    bool isOn = true;
    std::vector<int> earned;
    Features() = {{.name = "hunt",
                   .gain = [&](const PlayedLevel&) { return isOn ? 1 : 0; },
                   .earn = [&](int steps) { earned.push_back(steps); }}};
    for (int level = 0; level < 2; ++level) {
        Launch(0);
        MeetAllGoals();
        // Ends the event between the last goal and the verdict. The first win keeps the 1 reckoned
        // at its last goal; in the second round the event is over from the start, so earn receives
        // 0.
        isOn = false;
        view->Level()->ending.Decide(true);
        NotificationCenter::Post(GameWon);
        NotificationCenter::Post(KillLevel);
    }
    EXPECT_EQ(earned, (std::vector{1, 0})) << "the next level begins after its end";
    // The functions in the list refer to local variables of this test, so they must not stay there
    // after it ends.
    Features().clear();
}
