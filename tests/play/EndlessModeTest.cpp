/*
 * Plays rounds of the endless mode from the player's word to the rival's, and also drives the
 * rules directly through NextRound and SetLivesLeft. The constructor sets up the managers and the
 * level, subscribes Count and returns once the dictionary is loaded. A test calls Begin first;
 * SpellWord then takes the player's turn, and Comes waits until the round number or another
 * condition shows that the mode has moved on. Waiting advances driven frames and real time
 * together.
 */
#include "play/endless/EndlessModeManager.h"

#include <algorithm>
#include <map>
#include <thread>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/MessagePayloads.h"
#include "tests/player/PlayerTest.h"

using enum NotificationType;

// The rules on a driven clock, with the real dictionary and a board, and none of the mode's pictures.
class EndlessMode : public PlayerTest {
  protected:
    EndlessMode() {
        Random::Seed(5);
        Object& managers = Object::Create("more");
        stats = &managers.Add<StatsManager>();
        words = &managers.Add<WordMatcher>();
        managers.Add<LevelLauncher>();
        mode = &managers.Add<EndlessModeManager>();
        Template::Make("play/Level")->SetActive(true);
        for (const auto type : {EndlessLifeLost, EndlessLifeGained, OfferToContinuePlaying, KillLevel, GameLost}) {
            // Reading a type that was never posted gives 0, because the map's operator[] adds a
            // zero entry.
            NotificationCenter::AddListener({this, &EndlessMode::Count}, type);
        }
        while (!words->IsDictionaryLoaded()) Pass(0.1);
    }
    // The listeners hold a pointer to this fixture, so they have to go before it does.
    ~EndlessMode() override { NotificationCenter::RemoveReceiver(this); }

    void Count(const Notification& note) { ++counts[note.type]; }

    // The search has a thread of its own, which knows nothing of the driven clock.
    static void Pass(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 30) {
            Frames(1, 1.0 / 30);
            std::this_thread::sleep_for(std::chrono::microseconds(50));
        }
    }
    template <class Condition>
    static bool Comes(const Condition& condition) {
        // Up to 6000 tries of 0.1 s, ten driven minutes. From i = 101 on each try also sleeps a
        // real millisecond, which gives a slow search more time without delaying the quick cases.
        // The condition is evaluated once more at the end, so it must bear being repeated.
        for (int i = 0; i < 6000 && !condition(); ++i) {
            Pass(0.1);
            if (i > 100) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    void Begin() {
        mode->Play();
        NotificationCenter::Post(UI_SelectedMapNode, EndlessModeManager::LEVEL_INDEX_FOR_ENDLESS_MODE);
        NotificationCenter::Post(LaunchLevel);
        NotificationCenter::Post(PlayerStartedPlaying);
    }
    static TilePuzzleController& Level() { return *LevelView::Current()->Level(); }
    static bool IsPlayersTurn() { return !EndlessModeManager::HasPlayerToWait() && Level().player.IsAwaited(); }

    // The first word that the board gives, after as many swaps as it takes.
    void SpellWord() {
        // Each pass either submits a word or makes the hinted swap and tries again with the
        // changed board. A failed ASSERT leaves only this helper, and the calling test runs on.
        while (true) {
            ASSERT_TRUE(Comes(IsPlayersTurn));
            auto tiles = Level().grid.FindSelectableLetters();
            std::string letters;
            for (const Tile* tile : tiles) letters += tile->letter;
            const std::string word = words->Get3LetterWordThatCanBeFormedWith(letters);
            for (const char letter : word) {
                const auto tile = std::ranges::find(tiles, letter, &Tile::letter);
                Level().word.Add(**tile);
                // A used tile leaves the list, so that a double letter takes two different tiles.
                // The search relies on the word holding no letter that wasn't offered.
                tiles.erase(tile);
            }
            if (!word.empty()) {
                Level().word.Submit();
                return;
            }
            const auto hint = Level().matcher.GetHint();
            ASSERT_TRUE(hint);
            Level().player.Swap(hint->holder, hint->direction);
            Pass(0.5);
        }
    }

    StatsManager* stats = nullptr;
    WordMatcher* words = nullptr;
    EndlessModeManager* mode = nullptr;
    std::map<NotificationType, int> counts;
};

TEST_F(EndlessMode, TwentyRoundsAreDecidedByTheDearerWord) {
    Begin();
    for (int round = 1; round <= 20; ++round) {
        ASSERT_TRUE(Comes(IsPlayersTurn));
        ASSERT_EQ(mode->RoundNumber(), round);
        // Lives and streak are read before the word is spelled, because the end of the round
        // changes them.
        const int livesBefore = mode->LivesLeft();
        const int streak = mode->ConsecutiveWonRounds();
        SpellWord();
        // The round number moves on only after both words are scored, so the scores read below
        // belong to this round.
        ASSERT_TRUE(Comes([&] { return mode->RoundNumber() > round; }));
        const int difference = mode->PlayerWordScore() - mode->PhoenixWordScore();
        EXPECT_GT(mode->PlayerWordScore(), 0);
        const int gained = difference > 0 && streak == 9 ? 1 : 0;  // ten in a row
        // With two lives and a streak of 9, a win gives min(2 + 1, MaxLives) lives and a streak of
        // (9 + 1) % 10 = 0. A tie leaves both as they were; a loss takes a life and sets the
        // streak to 0.
        const int mostLeft = std::min(livesBefore + gained, EndlessModeManager::MaxLives);
        EXPECT_EQ(mode->LivesLeft(), difference < 0 ? livesBefore - 1 : mostLeft);
        EXPECT_EQ(mode->ConsecutiveWonRounds(), difference > 0 ? (streak + 1) % 10 : difference < 0 ? 0 : streak);
        if (mode->LivesLeft() == 0) {
            EXPECT_TRUE(EndlessModeManager::HasPlayerToWait());
            // Without lives the game waits for an answer. Accepting the offer refills them all, so
            // that the remaining rounds can be played.
            NotificationCenter::Post(UserProcessedOfferToContinuePlayingDialog, OfferData{.cost = 20});
            EXPECT_EQ(mode->LivesLeft(), EndlessModeManager::MaxLives);
        }
    }
    EXPECT_EQ(stats->GetNumLostForLevel(11), 0);
}

TEST_F(EndlessMode, EventsCanTellTheRivalsWordFromThePlayers) {
    struct Ear {
        Ear() {
            for (const auto type : {PreWordMatched, WordMatched})
                NotificationCenter::AddListener({this, &Ear::Hear}, type);
        }
        ~Ear() { NotificationCenter::RemoveReceiver(this); }
        // The question is put while the notification is being delivered, since the answer changes
        // within the round.
        void Hear() { isRivals.push_back(EndlessModeManager::IsPhoenixWord()); }
        std::vector<bool> isRivals;
    } ear;
    Begin();
    // Rounds repeat until the rival has scored a word. The list is cleared each time, so it ends
    // with one round: two events for the player's word, then two for the rival's.
    while (mode->PhoenixWordScore() == 0) {
        ear.isRivals.clear();
        const int round = mode->RoundNumber();
        SpellWord();
        ASSERT_TRUE(Comes([&] { return mode->RoundNumber() > round; }));
    }
    EXPECT_EQ(ear.isRivals, (std::vector{false, false, true, true}));
}

TEST_F(EndlessMode, TenWonRoundsInARowBringALifeBack) {
    Begin();
    mode->SetLivesLeft(2);
    // Setting fewer lives is announced like a life lost in play.
    EXPECT_EQ(counts[EndlessLifeLost], 1);
    for (int won = 1; won <= 9; ++won) mode->NextRound(true);
    EXPECT_EQ(mode->LivesLeft(), 2);
    mode->NextRound(true);
    EXPECT_EQ(mode->LivesLeft(), 3);
    EXPECT_EQ(mode->ConsecutiveWonRounds(), 0);
    EXPECT_EQ(counts[EndlessLifeGained], 1);
    for (int won = 1; won <= 10; ++won) mode->NextRound(true);
    EXPECT_EQ(mode->LivesLeft(), 3) << "there are no more";
    mode->NextRound(false);
    EXPECT_EQ(mode->ConsecutiveWonRounds(), 0) << "a tie takes nothing";
}

TEST_F(EndlessMode, AWonRoundBringsANewBoardAfterTen) {
    StatsManager::ReachLevel(9);
    Begin();
    Pass(1);
    // Eight wins lead from round 1 to round 9, and the unwon round after them to round 10, all on
    // the same board. The next win leads to round 11 and brings the new one.
    for (int won = 1; won <= 8; ++won) mode->NextRound(true);
    Pass(5);
    EXPECT_EQ(mode->RoundNumber(), 9);
    EXPECT_EQ(counts[KillLevel], 0);
    mode->NextRound(false);
    Pass(5);
    EXPECT_EQ(counts[KillLevel], 0) << "only who wins travels";
    mode->NextRound(true);
    EXPECT_TRUE(EndlessModeManager::HasPlayerToWait());
    Pass(5);
    EXPECT_EQ(counts[KillLevel], 1);
    EXPECT_EQ(mode->RoundNumber(), 11) << "the game goes on";
    EXPECT_TRUE(Level().start.isEndless);
    // Boards whose number counted from one is a multiple of five are left out: index 4 would give
    // 5 % 5 = 0, while index 5 gives 1.
    EXPECT_NE((LevelLauncher::Instance()->CurrentLevelIndex() + 1) % 5, 0);
    EXPECT_TRUE(Comes(IsPlayersTurn));
    EXPECT_EQ(StatsManager::FurthestLevel(), 9) << "none of these boards is a step on the journey";
}

TEST_F(EndlessMode, ADeclinedOfferLosesTheGameAndLeavesTheLevelAlone) {
    Begin();
    ASSERT_TRUE(Comes(IsPlayersTurn));
    mode->SetLivesLeft(0);
    EXPECT_EQ(counts[OfferToContinuePlaying], 1);
    // A cost of -1 stands for the declined offer; the accepted one above carries a real cost.
    NotificationCenter::Post(UserProcessedOfferToContinuePlayingDialog, OfferData{.cost = -1});
    ASSERT_TRUE(Comes([&] { return counts[GameLost] == 1; }));
    EXPECT_EQ(stats->TimesPlayedEndless(), 1);
    EXPECT_EQ(stats->GetBestScoreForLeaderBoard(EndlessModeManager::ENDLESS_LEADERBOARD_ID), 1);
    EXPECT_FALSE(LevelLauncher::Instance()->LastPlay());
    // The mode ends when the game over screen is left, but that it was just played stays known
    // afterwards.
    NotificationCenter::Post(LeftGameOverScreen);
    EXPECT_FALSE(EndlessModeManager::IsPlayingEndlessMode());
    EXPECT_TRUE(EndlessModeManager::HasJustPlayedEndlessMode());
}

TEST_F(EndlessMode, ATapHurriesTheRivalButNoPausedGame) {
    Begin();
    SpellWord();
    ASSERT_TRUE(Comes([&] { return mode->IsPhoenixOnStage(); }));
    const auto tap = [] {
        Input::Post({.kind = WindowEvent::Kind::PointerDown, .position = {5, 5}, .text = {}});
        Input::Post({.kind = WindowEvent::Kind::PointerUp, .position = {5, 5}, .text = {}});
        Input::Step();
        Frames(1, 1.0 / 30);
        Input::Step();
    };
    // While the pause holds the scale at 0 the tap must leave nothing behind, which shows once the
    // hold is released: the scale is back at 1. The same tap in a running game then gives 3.
    Clock::HoldScale("pause", 0);
    tap();
    Clock::ReleaseScale("pause");
    EXPECT_EQ(Clock::Scale(), 1);
    tap();
    EXPECT_EQ(Clock::Scale(), 3);
    // Aborting during the rival's turn has to undo the faster clock as well as take the rival off
    // the stage.
    NotificationCenter::Post(AbortedGame);
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_FALSE(mode->IsPhoenixOnStage());
    NotificationCenter::Post(KillLevel);
    Pass(3);  // nothing of its turn goes on
}
