// The game is killed at random moments while it reports, over a network that fails in every way it can.
// KILLS=500 does so longer.
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <cstdlib>
#include <map>
#include <random>

#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

int Rounds() {
    const char* wanted = std::getenv("KILLS");
    return wanted ? std::atoi(wanted) : 50;
}

class KilledReporterTest : public PublisherTest {
  protected:
    // The game is a process of its own: a mere fork could copy a lock that one of the server's threads holds.
    pid_t StartReporting(int round, int pipe) const {
        setenv("GAME_FOLDER", folder.c_str(), 1);
        setenv("GAME_SERVER", server.Url("publisher/").c_str(), 1);
        setenv("GAME_ROUND", std::to_string(round).c_str(), 1);
        setenv("GAME_PIPE", std::to_string(pipe).c_str(), 1);
        std::string program = "/proc/self/exe", filter = "--gtest_filter=ReportingGame.*",
                    disabledToo = "--gtest_also_run_disabled_tests", quietly = "--gtest_brief=1";
        char* const words[] = {program.data(), filter.data(), disabledToo.data(), quietly.data(), nullptr};
        pid_t game = 0;
        EXPECT_EQ(posix_spawn(&game, program.c_str(), nullptr, nullptr, words, environ), 0);
        return game;
    }
    void MakeTrouble(std::mt19937& random) {
        server.CancelOrders();
        const auto faults = enumMembers<DevFault>;
        for (int i = 0; i < 3; ++i) {
            const DevFault fault = faults[random() % std::size(enumMembers<DevFault>)].value;
            if (random() % 3 == 0) server.Order("/publisher/", fault, 1);
        }
    }
};

// Tells the outside of each event that is safe. Only the test below starts it.
TEST(ReportingGame, DISABLED_ReportsUntilKilled) {
    const char* server = std::getenv("GAME_SERVER");
    ASSERT_TRUE(server);
    const std::string folder = std::getenv("GAME_FOLDER");
    const int round = std::atoi(std::getenv("GAME_ROUND")), pipe = std::atoi(std::getenv("GAME_PIPE"));
    Files::SetDataFolder(folder);
    Clock::DriveByHand();
    QuorvaneSDKConfig::LoadFromResources();
    QuorvaneSDKConfig::UseServer(server);
    StartGameIn(folder);
    for (int number = 1;; ++number) {
        QuorvaneSDK::Analytics().TrackCustom("step", {{"round", round}, {"number", number}});
        if (write(pipe, &number, sizeof number) != sizeof number) _exit(1);
        RunFrame(1);
        usleep(100);
    }
}

TEST_F(KilledReporterTest, LosesNoEventAndTellsNoneTwice) {
    std::mt19937 random(7);
    std::map<int, int> safe;  // events by round
    const int rounds = Rounds();
    for (int round = 0; round < rounds; ++round) {
        MakeTrouble(random);
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t game = StartReporting(round, ends[1]);
        close(ends[1]);
        ASSERT_EQ(read(ends[0], &safe[round], sizeof(int)), static_cast<ssize_t>(sizeof(int)));
        usleep(random() % (round % 10 ? 20'000 : 200'000));  // some live long enough to deliver much
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        while (read(ends[0], &safe[round], sizeof(int)) == sizeof(int)) {
        }
        close(ends[0]);
    }

    server.CancelOrders();
    StartGame();
    QuorvaneSDK::Analytics().TrackCustom("end");
    ASSERT_TRUE(FramesUntil([this] { return !Arrived("end").empty(); }, 1));

    std::map<int, int> told;
    for (const Json& event : Arrived("step")) {
        const int round = event["round"];
        ASSERT_TRUE(told.empty() || round >= told.rbegin()->first) << "a round came after a later one";
        ASSERT_EQ(event["number"], ++told[round]) << "in round " << round;
    }
    int all = 0;
    for (const auto& [round, count] : safe) {
        EXPECT_GE(told[round], count) << "lost in round " << round;
        EXPECT_LE(told[round], count + 1) << "in round " << round;
        all += count;
    }
    RecordProperty("events", all);
    RecordProperty("known already", publisher->Doubles());
}

}  // namespace
}  // namespace Quorvane
