// The game is killed at random moments while the player buys and is rewarded without pause.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "core/messages/NotificationCenter.h"
#include "player/inventory/Owed.h"
#include "tests/ForkAtRest.h"
#include "tests/player/PlayerTest.h"

using Item = VorlandexInventoryItem;

namespace {

constexpr int reward = 20;
// A round earns 20 and spends 5, so the purchase can be paid in each round and a refusal never
// hides a lost coin.
constexpr int price = 5;
constexpr const char* rewardsKey = "rewardsPaid";
constexpr const char* wonKey = "prizesWon";

// Tells the outside what the player has been shown.
struct Witness {
    // Sends the stored number of rewards through the pipe whenever the inventory announces a
    // change. An int is small enough to be written to a pipe in one piece, so the reader never
    // gets half a number. A failed write ends the process with _exit, which skips the cleanup
    // inherited from the parent.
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
            // The counter is raised inside the exchange, so coins and counter reach the disk
            // together or not at all. Raised after it, a kill in between would leave 20 coins that
            // no reward explains.
            inventory->Exchange("test", {{Item::coins, reward}},
                                [] { QXPrefs::SetInt(rewardsKey, QXPrefs::GetInt(rewardsKey) + 1); });
            inventory->Exchange("test", {{Item::coins, -price}, {Item::placeGemPowerUp, 1}});
        }
    }

    // Chests and other debts of 1, 2, 3... coins are won and paid by whoever comes first, as fast as it goes.
    [[noreturn]] void WinUntilKilled(int pipe) {
        Preferences::Open(file);
        StartGame();
        const Witness witness(pipe);
        // Debts that the previous kill left open are paid first, as a restarted game would do.
        for (const Debt& left : Owed::Open()) Owed::Pay(left.id);
        for (;;) {
            const int number = QXPrefs::GetInt(wonKey) + 1;
            const std::string id = Text("prize ", number);
            {
                // Number and debt are stored as one. Without the transaction a kill between the
                // two could count a prize that nobody owes, and the sum would be short for good.
                Preferences::Transaction together;
                QXPrefs::SetInt(wonKey, number);
                Owed::Add({.id = id,
                           .reason = "test",
                           .reward = {.chest = {{{Item::coins, number}}}},
                           .isChest = number % 2 == 0});
            }
            // The id is already known, so this must add nothing, and the second Pay below must pay
            // nothing. Even numbers are chests and odd ones are not, so both ways of storing debts
            // are put to the test.
            Owed::Add({.id = id, .reason = "said twice", .reward = {.chest = {{{Item::coins, number}}}}});
            Owed::Pay(id);
            Owed::Pay(id);
        }
    }

    // Kills the game a moment after its first announcement. Gives the last number that it announced.
    template <class Play>
    int KillWhile(const Play& play, int longestMicroseconds) {
        int ends[2];
        if (pipe(ends) != 0) return -1;
        const pid_t game = ForkAtRest();
        if (game == 0) play(ends[1]);
        // The parent has to give up its copy of the writing end. Otherwise the reading loop below
        // would wait forever instead of ending when the game is dead.
        close(ends[1]);
        int shown = 0;
        // Waits for the first announcement, so the game is past its start before the random pause
        // begins.
        EXPECT_EQ(read(ends[0], &shown, sizeof shown), static_cast<ssize_t>(sizeof shown));
        usleep(random() % static_cast<unsigned>(longestMicroseconds));
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        while (read(ends[0], &shown, sizeof shown) == sizeof shown) {
        }
        close(ends[0]);
        // Reads the file again as a new start would. The tests therefore judge what was stored,
        // not what the dead process had in memory.
        Preferences::Open(file);
        StartGame();
        return shown;
    }

    std::mt19937 random{7};
    const std::string file = std::filesystem::path(testing::TempDir()) / "killed_game" / "preferences";
};

TEST_F(KilledGameTest, LosesNoCoinAndPaysNoneTwice) {
    std::filesystem::remove_all(std::filesystem::path(file).parent_path());
    int paidBefore = 0;
    for (int round = 0; round < 60; ++round) {
        const int shown = KillWhile([this](int pipe) { PlayUntilKilled(pipe); }, 5000);
        const int paid = QXPrefs::GetInt(rewardsKey);
        const int bought = inventory->GetItemCount(Item::placeGemPowerUp);
        // With 3 rewards and 2 purchases, 60 - 10 = 50 coins must be there. A half-stored exchange
        // breaks this equation.
        EXPECT_EQ(inventory->GetItemCount(Item::coins), paid * reward - bought * price);
        EXPECT_GE(paid, shown) << "shown before it was stored";
        EXPECT_GT(paid, paidBefore);
        // Only a kill between reward and purchase leaves one reward without its purchase, so the
        // difference grows by at most 1 per round.
        EXPECT_LE(paid - bought, 1 + round);
        paidBefore = paid;
        Preferences::Close();
    }
}

TEST_F(KilledGameTest, PaysWhatIsOwedOnceWheneverItDies) {
    const char* wish = std::getenv("GAMES_KILLED");
    const int kills = wish ? std::atoi(wish) : 60;
    int open = 0;
    // Goes on past the wished number, up to twenty times as many, until some kill has left a debt
    // open. Without such a kill the case that matters would not have been met.
    for (int kill = 0; kill < kills || (open == 0 && kill < 20 * kills); ++kill) {
        // Small files die more often.
        if (kill % 50 == 0) std::filesystem::remove_all(std::filesystem::path(file).parent_path());
        // The remainder is taken before the shift, so the longest pause runs through 500, 1000,
        // 2000, 4000 and 8000 microseconds.
        KillWhile([this](int pipe) { WinUntilKilled(pipe); }, 500 << kill % 5);  // whatever the machine's pace
        const int won = QXPrefs::GetInt(wonKey);
        int owed = 0;
        for (const Debt& debt : Owed::Open()) owed += debt.reward.chest.prizes[0].count;
        // The prizes are 1, 2, 3 and so on, so after 4 wins coins and debts must make 10, for
        // example 6 paid and 4 still owed. A prize lost or paid twice changes the sum.
        ASSERT_EQ(inventory->GetItemCount(Item::coins) + owed, won * (won + 1) / 2) << "after kill " << kill;
        open += owed > 0;
        Preferences::Close();
    }
    EXPECT_GT(open, 0) << "never killed between winning and paying";
}
