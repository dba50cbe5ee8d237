// The game is killed at random moments while the player wins level after level: also amid the bonuses, and between a
// win and its closed door. GAMES_KILLED=1000 plays through both maps.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "play/board/LevelView.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "tests/ForkAtRest.h"
#include "tests/player/PlayerTest.h"

namespace {

// Child and parent share one preferences file. The child plays and tells its wins through a pipe;
// the parent kills it, opens the file itself and looks at what was saved.
class KilledLevelTest : public PlayerTest {
  protected:
    // Used by the child and, after the kill, by the parent. Statistics and maps have to exist
    // before FinishInterruptedWin, so that a win cut short is made up in both.
    void Begin() {
        Preferences::Open(file);
        StartGame();
        stats = &Object::Create("stats").Add<StatsManager>();
        LevelLauncher& launcher = Object::Create("launcher").Add<LevelLauncher>();
        maps = &Object::Create("maps").Add<MapViewManager>();
        launcher.FinishInterruptedWin();
    }

    // Runs in the forked child and must never get back into the test framework, hence _exit at its
    // ends.
    [[noreturn]] void WinUntilKilled(int pipe) {
        const Log::Capture quiet;
        Begin();
        Template::Make("play/Level")->SetActive(true);
        // Goes on from the saved count, so later rounds reach higher levels.
        for (int index = stats->NumOfLevelsCompleted(); index < 510; ++index) {
            NotificationCenter::Post(NotificationType::UI_SelectedMapNode,
                                     MapArithmetic::GetLeaderBoardIdForLevelIndex(index));
            NotificationCenter::Post(NotificationType::LaunchLevel);
            TilePuzzleController& level = *LevelView::Current()->Level();
            // A win needs at least bronze here, because ExpectWholeWins asks for a star and a
            // score for each won level.
            const int bronze = level.levelTemplate.bronzeThreshold;
            while (level.progress.Score() < bronze) level.progress.AddToScore(StatType::Match3, 3, {});
            level.ending.MeetObjectives();
            const int won = index + 1;
            // Told once the objectives are met, yet before the win is decided: from here on the
            // win has to survive a kill. Nothing is told earlier, since the parent takes the
            // number as a promise.
            if (write(pipe, &won, sizeof won) != sizeof won) _exit(1);
            Frames(3);
            level.ending.Decide(true);
            Frames(3);
            NotificationCenter::Post(NotificationType::KillLevel);
        }
        pause();
        _exit(0);
    }

    void ExpectWholeWins(int completed) const {
        EXPECT_EQ(stats->TotalWins(), completed);
        EXPECT_EQ(stats->NumOfUnlockedCharacters(), MapArithmetic::GetMaskIndexForLevel(completed));
        EXPECT_EQ(maps->Progress().CurrentMapNumber(), MapArithmetic::GetMapForLevelIndex(completed));
        // Goes one level beyond the last win, which must show no trace of having been won.
        for (int index = 0; index <= completed; ++index) {
            const bool isWon = index < completed;
            EXPECT_EQ(stats->GetNumWonForLevel(index), isWon) << index;
            EXPECT_EQ(stats->GetCachedStarsForLevel(index) > 0, isWon) << index;
            EXPECT_EQ(stats->GetBestScoreForLevel(index) > 0, isWon) << index;
        }
    }

    const std::string file = std::filesystem::path(testing::TempDir()) / "killed_level" / "preferences";
    StatsManager* stats = nullptr;
    MapViewManager* maps = nullptr;
};

TEST_F(KilledLevelTest, LosesNoWin) {
    const char* asked = getenv("GAMES_KILLED");
    const int rounds = asked ? atoi(asked) : 50;
    // A fixed seed repeats the same row of delays, though the moment hit in the game still varies.
    std::mt19937 random(3);
    for (int round = 0, before = 0; round < rounds && !HasFailure(); ++round) {
        // Starts a new player well before level 510. With no level left the child would write
        // nothing, and the first read below would wait for good.
        if (before >= 500) {
            std::filesystem::remove_all(std::filesystem::path(file).parent_path());
            before = 0;
        }
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t game = ForkAtRest();
        if (game == 0) WinUntilKilled(ends[1]);
        // The parent gives up its own writing end; otherwise the last loop of reads would never
        // see the end of the pipe.
        close(ends[1]);
        int shown = 0;
        // Waits for the first win told, so the kill always comes in the middle of play.
        ASSERT_EQ(read(ends[0], &shown, sizeof shown), static_cast<ssize_t>(sizeof shown));
        usleep(random() % 15'000);
        kill(game, SIGKILL);
        // The child has to be gone before its file is opened here.
        waitpid(game, nullptr, 0);
        // Empties the pipe, so that shown ends as the last number the child managed to tell.
        while (read(ends[0], &shown, sizeof shown) == sizeof shown) {
        }
        close(ends[0]);

        Begin();
        const int completed = stats->NumOfLevelsCompleted();
        EXPECT_GE(completed, shown) << "round " << round;
        // One win more is allowed: the child may die after meeting the objectives and before
        // writing the number.
        EXPECT_LE(completed, shown + 1) << "round " << round;
        ExpectWholeWins(completed);
        before = completed;
        // Closed so that the next child can open the file for itself.
        Preferences::Close();
    }
}

}  // namespace
