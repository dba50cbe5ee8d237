// Two friends answer each other's letters while their games are killed at random moments. GAMES_KILLED=1000 kills so
// many.
#include <signal.h>
#include <sys/wait.h>

#include <cstdlib>
#include <random>

#include "play/chests/RewardChestManager.h"
#include "tests/ForkAtRest.h"
#include "tests/social/OnlineTest.h"

namespace {

constexpr VorlandexInventoryItem lives = VorlandexInventoryItem::lives;

class KilledInboxTest : public OnlineTest {
  protected:
    KilledInboxTest() { EndGame(); }  // each game has a process of its own

    // Answers every letter, and ends when the network holds none any more.
    [[noreturn]] void AnswerAll(const std::string& device, const std::string& player, int pipe) {
        StartOn(device);
        Object::Create("chests").Add<RewardChestManager>();  // pays what an earlier run owed
        bool isInboxEmpty = false;
        identity->OnReceivedRequests.push_back(
            [&isInboxEmpty](const SocialManager::Requests& batch) { isInboxEmpty = batch && batch->empty(); });
        SetOnline(true);
        if (identity->UserId().empty()) LogInAs(player);
        FramesUntil([&] {
            for (const Letter& letter : MessageCenter::Instance()->Letters()) {
                if (write(pipe, "!", 1) != 1) _exit(2);
                MessageCenter::Instance()->Answer(letter, [](bool) {});
            }
            return isInboxEmpty;
        });
        EndGame();
        _exit(isInboxEmpty ? 0 : 1);
    }

    // Killed soon after the first answer has begun, or left alone. False where it came to no good end.
    bool Play(const std::string& device, const std::string& player, bool isKilled) {
        int ends[2];
        if (pipe(ends) != 0) return false;
        const pid_t game = ForkAtRest();
        if (game == 0) AnswerAll(device, player, ends[1]);
        close(ends[1]);
        char sign = 0;
        if (isKilled && read(ends[0], &sign, 1) == 1) {
            usleep(random() % 12'000);
            kill(game, SIGKILL);
        }
        int status = 0;
        waitpid(game, &status, 0);
        close(ends[0]);
        return isKilled || (WIFEXITED(status) && WEXITSTATUS(status) == 0);
    }

    int LivesOn(const std::string& device) {
        StartOn(device);
        const int count = inventory->GetItemCount(lives);
        EndGame();
        return count;
    }
    void TakeLivesOn(const std::string& device) {
        StartOn(device);
        inventory->Exchange("test", {{lives, -inventory->GetItemCount(lives)}});
        EndGame();
    }

    std::mt19937 random{7};
};

TEST_F(KilledInboxTest, EachHeartIsGivenAndTakenOnceWhoeverDies) {
    const char* wish = std::getenv("GAMES_KILLED");
    const int kills = wish ? std::atoi(wish) : 24;
    constexpr int killsInARound = 4;
    int sentAgain = 0;
    for (int round = 0; round < (kills + killsInARound - 1) / killsInARound; ++round) {
        for (const char* device : {"phone", "tablet"}) TakeLivesOn(device);
        for (const char* kind : {"lifedemand", "lifegift"}) {
            world->Send({.id = {}, .from = "1006", .to = "1005", .message = {}, .data = Text("type=", kind)});
        }
        for (const bool isKilled : {true, true, false}) ASSERT_TRUE(Play("phone", "1005", isKilled));
        sentAgain += world->RequestsTo("1006").size() > 1;
        for (const bool isKilled : {true, true, false}) ASSERT_TRUE(Play("tablet", "1006", isKilled));
        ASSERT_EQ(LivesOn("phone"), 1) << "round " << round;
        ASSERT_EQ(LivesOn("tablet"), 1) << "round " << round;
    }
    RecordProperty("sentAgain", sentAgain);
}

}  // namespace
