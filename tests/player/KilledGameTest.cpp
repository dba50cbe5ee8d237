// The game is killed at random moments while the player buys and is rewarded without pause.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "core/messages/NotificationCenter.h"
#include "tests/player/PlayerTest.h"

using Item = VorlandexInventoryItem;

namespace {

constexpr int reward = 20;
constexpr int price = 5;
constexpr const char* rewardsKey = "rewardsPaid";

// Tells the outside what the player has been shown.
struct Witness {
    explicit Witness(int pipeEnd) : pipe(pipeEnd) {
        NotificationCenter::AddListener({this, &Witness::Write}, NotificationType::InventoryUpdated);
    }
    void Write() {
        const int paid = QXPrefs::GetInt(rewardsKey);
        if (write(pipe, &paid, sizeof paid) != sizeof paid) _exit(1);
    }
    int pipe;
};

}  // namespace

class KilledGameTest : public PlayerTest {
  protected:
    [[noreturn]] void PlayUntilKilled(int pipe) {
        Preferences::Open(file);
        StartGame();
        const Witness witness(pipe);
        for (;;) {
            inventory->Exchange("test", {{Item::coins, reward}},
                                [] { QXPrefs::SetInt(rewardsKey, QXPrefs::GetInt(rewardsKey) + 1); });
            inventory->Exchange("test", {{Item::coins, -price}, {Item::placeGemPowerUp, 1}});
        }
    }

    const std::string file = std::filesystem::path(testing::TempDir()) / "killed_game" / "preferences";
};

TEST_F(KilledGameTest, LosesNoCoinAndPaysNoneTwice) {
    std::filesystem::remove_all(std::filesystem::path(file).parent_path());
    std::mt19937 random(7);
    int paidBefore = 0;
    for (int round = 0; round < 60; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t game = fork();
        if (game == 0) PlayUntilKilled(ends[1]);
        close(ends[1]);

        // From the first announcement on the game is in full play.
        int shown = 0;
        ASSERT_EQ(read(ends[0], &shown, sizeof shown), static_cast<ssize_t>(sizeof shown));
        usleep(random() % 5000);
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        while (read(ends[0], &shown, sizeof shown) == sizeof shown) {
        }
        close(ends[0]);

        Preferences::Open(file);
        StartGame();
        const int paid = QXPrefs::GetInt(rewardsKey);
        const int bought = inventory->GetItemCount(Item::placeGemPowerUp);
        EXPECT_EQ(inventory->GetItemCount(Item::coins), paid * reward - bought * price);
        EXPECT_GE(paid, shown) << "shown before it was stored";
        EXPECT_GT(paid, paidBefore);
        EXPECT_LE(paid - bought, 1 + round);
        paidBefore = paid;
        Preferences::Close();
    }
}
