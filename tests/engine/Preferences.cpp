#include "engine/storage/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "engine/base/Log.h"

namespace {

class PreferencesTest : public testing::Test {
  protected:
    void SetUp() override {
        std::filesystem::remove_all(folder);
        Preferences::Open(path);
    }
    void TearDown() override {
        Preferences::Close();
        std::filesystem::remove_all(folder);
    }
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Text("preferences_test_", getpid());
    const std::string path = folder / "preferences.db";
};

TEST_F(PreferencesTest, ValuesOfEachKindComeBackAfterARestart) {
    Preferences::SetText("name", "ليلى\0x");
    Preferences::SetInt("coins", -7);
    Preferences::SetFloat("volume", 0.25f);
    Preferences::SetInt("gone", 1);
    Preferences::Save();
    Preferences::Delete("gone");
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetText("name"), "ليلى");
    EXPECT_EQ(Preferences::GetInt("coins"), -7);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.25f);
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetInt("name", 3), 3) << "another kind gives the default";
    Preferences::DeleteAll();
    Preferences::Open(path);
    EXPECT_FALSE(Preferences::Has("coins"));
}

// Coins move between two purses in one Save: whenever the process dies, their sum holds and nothing
// announced as saved is lost.
TEST_F(PreferencesTest, AProcessKilledAtAnyMomentLeavesWholeSavesOnly) {
    Preferences::Close();
    std::mt19937 random(5);
    for (int round = 0; round < 25; ++round) {
        int announced[2];
        ASSERT_EQ(pipe(announced), 0);
        const pid_t child = fork();
        if (child == 0) {
            Preferences::Open(path);
            for (int i = Preferences::GetInt("left", 0);; ++i) {
                Preferences::SetInt("left", i);
                Preferences::SetInt("right", -i);
                if (Preferences::Save() && write(announced[1], &i, sizeof i) < 0) _exit(1);
            }
        }
        usleep(1000 + random() % 9000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(announced[1]);
        int lastAnnounced = 0;
        while (read(announced[0], &lastAnnounced, sizeof lastAnnounced) == sizeof lastAnnounced) {
        }
        close(announced[0]);

        Preferences::Open(path);
        EXPECT_EQ(Preferences::GetInt("left"), -Preferences::GetInt("right"));
        EXPECT_GE(Preferences::GetInt("left"), lastAnnounced);
        Preferences::Close();
    }
}

TEST_F(PreferencesTest, ADamagedFileIsSetAsideAndReported) {
    Preferences::Close();
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    std::ofstream(path) << std::string(5000, 'x');
    const Log::Capture log;
    Preferences::Open(path);
    EXPECT_TRUE(log.Has("are damaged; kept as"));
    Preferences::SetInt("new", 1);
    EXPECT_TRUE(Preferences::Save());
    int kept = 0;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        kept += entry.path().string().find(".damaged-") != std::string::npos && entry.file_size() == 5000;
    }
    EXPECT_EQ(kept, 1);
}

TEST_F(PreferencesTest, AFileOutOfReachStaysWhereItIs) {
    Preferences::SetInt("coins", 5);
    Preferences::Close();
    sqlite3* other = nullptr;
    sqlite3_open(path.c_str(), &other);
    sqlite3_exec(other, "PRAGMA locking_mode=EXCLUSIVE; BEGIN EXCLUSIVE; DELETE FROM preferences WHERE 0", nullptr,
                 nullptr, nullptr);
    {
        const Log::Capture log;
        Preferences::Open(path);
        EXPECT_TRUE(log.Has("can't be kept in"));
    }
    sqlite3_close(other);
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetInt("coins"), 5);
}

}  // namespace
