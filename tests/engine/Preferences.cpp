/*
 * Tests that a player's saved values survive restarts, killed processes, broken files and disks
 * that refuse. Tests set values, close or harm the files under the store, open it again and
 * compare both the values and the Trouble or Damage that it reports. Preferences is one store for
 * the whole process, kept as an SQLite file with a second one beside it under the ending .copy. It
 * has to be closed before a test forks or replaces its files. Some tests use a second process to
 * hold the file or to die while writing it.
 */
#include "engine/storage/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "tests/ForkAtRest.h"
#include "tests/FullDisk.h"

namespace {

using Preferences::Trouble;

class PreferencesTest : public testing::Test {
  protected:
    void SetUp() override {
        std::filesystem::remove_all(folder);
        Preferences::Open(path);
    }
    void TearDown() override {
        // Closed first, because closing may still write into the folder that is removed next.
        Preferences::Close();
        std::filesystem::remove_all(folder);
    }
    // Counts the files that were put aside as damaged, which are known by a part of their name.
    int CountSetAside() const {
        int count = 0;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            count += entry.path().string().find(".damaged-") != std::string::npos;
        }
        return count;
    }
    // Must stay above path, which is built from it, as members are made in the order of their
    // declaration. The process id keeps test programs that run side by side apart.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / Text("preferences_test_", getpid());
    const std::string path = folder / "preferences.db";
};

TEST_F(PreferencesTest, ValuesOfEachKindComeBackAfterARestart) {
    // The literal ends at its zero character when read as a C string, so the x never becomes part
    // of the value.
    Preferences::SetText("name", "ليلى\0x");
    Preferences::SetInt("coins", -7);
    Preferences::SetFloat("volume", 0.25f);
    Preferences::SetInt("gone", 1);
    Preferences::Save();
    // No Save follows, so opening again has to write the deletion first or "gone" would be back.
    // DeleteAll below relies on the same.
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
    // An open SQLite connection must not be carried over a fork, so the parent holds none whenever
    // a child is made.
    Preferences::Close();
    std::mt19937 random(5);
    for (int round = 0; round < 25; ++round) {
        int announced[2];
        ASSERT_EQ(pipe(announced), 0);
        const pid_t child = ForkAtRest();
        if (child == 0) {
            Preferences::Open(path);
            // Goes on from what the rounds before have left, as the file is kept from round to
            // round.
            for (int i = Preferences::GetInt("left", 0);; ++i) {
                Preferences::SetInt("left", i);
                Preferences::SetInt("right", -i);
                // The number is announced only after Save has said yes, so whatever arrives in the
                // pipe must be found in the file.
                if (Preferences::Save() && write(announced[1], &i, sizeof i) < 0) _exit(1);
            }
        }
        // Between 1 and 10 ms, so the kill hits opening, writing and the time between saves in
        // different rounds.
        usleep(1000 + random() % 9000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // As long as this process held a writing end, the reading below would never come to an end
        // but wait for more.
        close(announced[1]);
        int lastAnnounced = 0;
        while (read(announced[0], &lastAnnounced, sizeof lastAnnounced) == sizeof lastAnnounced) {
        }
        close(announced[0]);

        Preferences::Open(path);
        EXPECT_EQ(Preferences::GetInt("left"), -Preferences::GetInt("right"));
        // May be greater: the child can die after a save and before its announcement.
        EXPECT_GE(Preferences::GetInt("left"), lastAnnounced);
        Preferences::Close();
    }
}

// ---- damage

// A player far into the game, with as many values as theirs, and the ways in which files break.
// DAMAGED_SAVES=1000 tries more of them.
class DamagedPreferences : public PreferencesTest {
  protected:
    static constexpr int rows = 900;
    static std::string KeyOf(int row) { return Text("cachedStarsForLevelIndex", row); }
    // Runs from 1 to 6294 and is never 0, so a 0 read back can only mean that the value is
    // missing.
    static int ValueOf(int row) { return row * 7 + 1; }

    void SetUp() override {
        PreferencesTest::SetUp();
        for (int row = 0; row < rows; ++row) Preferences::SetInt(KeyOf(row), ValueOf(row));
        Preferences::SetText("deleted", "a debt that was paid");
        Preferences::Save();
        // Saved first and then deleted, so its bytes may still lie about in the file. A repair
        // must not bring it back.
        Preferences::Delete("deleted");
        Preferences::Close();
        // Read after Close, when both files are complete. Tests harm copies of these bytes and
        // never the originals.
        sound = Files::Read(path).value();
        copy = Files::Read(path + ".copy").value();
    }

    // Harms the bytes in one of four ways: cut off at some place, a block zeroed, one byte
    // changed, or fifty bytes changed all over.
    void Break(std::string& bytes) {
        const std::size_t place = random() % bytes.size();
        switch (random() % 4) {
            case 0:
                return bytes.resize(place);
            case 1:  // a block of the disk
                // Rounds the place down to the start of its block: 10000 becomes 8192, and the
                // zeros reach up to 12288 or the end of the file.
                for (std::size_t i = place / 4096 * 4096; i < std::min(bytes.size(), place / 4096 * 4096 + 4096); ++i) {
                    bytes[i] = '\0';
                }
                return;
            case 2:
                bytes[place] = static_cast<char>(random());
                return;
            default:
                for (int i = 0; i < 50; ++i) bytes[random() % bytes.size()] = static_cast<char>(random());
        }
    }
    void Put(const std::string& main, const std::string& second) const {
        Preferences::Close();  // or its copy may still be written over these
        // Also removes what earlier rounds have set aside, so CountSetAside counts for the latest
        // files alone.
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        std::ofstream(path, std::ios::binary) << main;
        std::ofstream(path + ".copy", std::ios::binary) << second;
    }

    // A fixed seed, so a round that fails breaks the file in the same way when the test is run
    // again.
    std::mt19937 random{11};
    std::string sound;
    std::string copy;
    const Log::Capture log;
};

TEST_F(DamagedPreferences, CostNothingWhereAGoodCopyExists) {
    const char* asked = getenv("DAMAGED_SAVES");
    const int rounds = asked ? atoi(asked) : 100;
    for (int round = 0; round < rounds; ++round) {
        std::string damaged = sound;
        Break(damaged);
        Put(damaged, copy);
        // No trouble, although the file is broken: the copy has to step in without the player
        // noticing.
        ASSERT_EQ(Preferences::Open(path), Trouble::None) << round;
        int lost = 0;
        for (int row = 0; row < rows; ++row) lost += Preferences::GetInt(KeyOf(row)) != ValueOf(row);
        ASSERT_EQ(lost, 0) << "round " << round;
        ASSERT_FALSE(Preferences::Has("deleted")) << "round " << round;
        // A mended store must also take new values and give them back after another start, not
        // merely be readable once.
        Preferences::SetInt("played on", round);
        ASSERT_TRUE(Preferences::Save());
        Preferences::Open(path);
        ASSERT_EQ(Preferences::GetInt("played on"), round);
        ASSERT_EQ(Preferences::GetInt(KeyOf(rows - 1)), ValueOf(rows - 1));
    }
}

// Here the copy is no help, so whatever comes back has to be read out of the damaged file itself.
TEST_F(DamagedPreferences, GiveBackWhatIsReadableAndNeverAFalseValue) {
    int found = 0;
    constexpr int rounds = 50;
    for (int round = 0; round < rounds; ++round) {
        std::string damaged = sound;
        Break(damaged);
        Put(damaged, "");
        ASSERT_EQ(Preferences::Open(path), Trouble::None);
        for (int row = 0; row < rows; ++row) {
            const int value = Preferences::GetInt(KeyOf(row));
            // A value may be lost and then gives the default of 0, but a wrong number must never
            // pass as the player's.
            ASSERT_TRUE(value == ValueOf(row) || value == 0) << value;
            found += value != 0;
        }
    }
    // More than a third of all values over the rounds, that is 15,000 of 45,000. It keeps a repair
    // that simply gives up from passing.
    EXPECT_GT(found, rows * rounds / 3);
}

TEST_F(DamagedPreferences, AreKeptBesideTheNewFile) {
    Put(std::string(5000, 'x'), copy);
    Preferences::Open(path);
    EXPECT_TRUE(log.Has("are damaged"));
    // Only the main file is set aside, as the copy was good and its values are in use.
    EXPECT_EQ(CountSetAside(), 1);
    std::filesystem::remove(path);
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetInt(KeyOf(3)), ValueOf(3)) << "a file that has gone is damage, too";
}

TEST_F(DamagedPreferences, AreKeptAndKnownAsLostWhereTheCopyIsDamagedToo) {
    for (const std::string& noise : {std::string(5000, '\0'), std::string(5000, 'x'), std::string()}) {
        Put(noise, noise + noise);
        ASSERT_EQ(Preferences::Open(path), Trouble::None);
        EXPECT_EQ(Preferences::FoundDamage(), Preferences::Damage::Lost);
        // Neither file could be used, and both are kept, so nothing of the player's is thrown
        // away.
        EXPECT_EQ(CountSetAside(), 2) << "both files";
        Preferences::Open(path);
        // The loss is reported by the start that finds it. The next one opens the new file, which
        // is in order.
        EXPECT_EQ(Preferences::FoundDamage(), Preferences::Damage::None);
    }
    Put(std::string(5000, 'x'), copy);
    Preferences::Open(path);
    EXPECT_EQ(Preferences::FoundDamage(), Preferences::Damage::Mended);
    std::filesystem::remove_all(folder);
    Preferences::Open(path);
    // With neither file there, nothing points to an earlier player, so this counts as a first
    // start and not as a loss.
    EXPECT_EQ(Preferences::FoundDamage(), Preferences::Damage::None) << "a new player has lost nothing";
}

TEST_F(DamagedPreferences, OfAnEarlierVersionAreStillRead) {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    sqlite3* early = nullptr;
    sqlite3_open(path.c_str(), &early);
    // A file as it once was: a bare table of keys and values, and no copy beside it. It must be
    // read and carried on, not taken for damage.
    sqlite3_exec(early,
                 "CREATE TABLE preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID;"
                 "INSERT INTO preferences VALUES ('coins', 12)",
                 nullptr, nullptr, nullptr);
    sqlite3_close(early);
    for (int start = 0; start < 3; ++start) {
        ASSERT_EQ(Preferences::Open(path), Trouble::None);
        // Reads 12, 13 and 14 in turn, so each start also finds what the one before has written
        // into the old file.
        EXPECT_EQ(Preferences::GetInt("coins"), 12 + start);
        Preferences::SetInt("coins", 13 + start);
    }
    EXPECT_EQ(CountSetAside(), 0);
}

// ---- a disk that refuses

TEST_F(PreferencesTest, AFileThatIsLockedIsNobodysUntilItCanBeRead) {
    Preferences::SetInt("coins", 5);
    Preferences::Close();
    sqlite3* other = nullptr;
    sqlite3_open(path.c_str(), &other);
    // Takes the file for this connection alone and holds it until it is closed. The DELETE matches
    // no row, so the data stays as it was.
    sqlite3_exec(other, "PRAGMA locking_mode=EXCLUSIVE; BEGIN EXCLUSIVE; DELETE FROM preferences WHERE 0", nullptr,
                 nullptr, nullptr);
    const Log::Capture log;
    EXPECT_EQ(Preferences::Open(path), Trouble::Unreadable);
    // Set while nobody knows what the file holds. It must neither be saved nor replace the 5 that
    // is found once the file can be read.
    Preferences::SetInt("coins", 0);
    EXPECT_FALSE(Preferences::Save());
    EXPECT_EQ(Preferences::TryAgain(), Trouble::Unreadable);
    // Ends the open transaction and with it the lock.
    sqlite3_close(other);
    EXPECT_EQ(Preferences::TryAgain(), Trouble::None);
    EXPECT_EQ(Preferences::GetInt("coins"), 5);
}

TEST_F(PreferencesTest, WhatAFullDiskRefusesIsKeptAndSavedWhenItGoesAgain) {
    Preferences::SetInt("coins", 5);
    ASSERT_TRUE(Preferences::Save());
    const Log::Capture log;
    {
        // The disk counts as full until the closing brace, so TryAgain below runs with room again.
        const FullDisk disk;
        for (int i = 0; i < 18; ++i) {
            Preferences::SetInt(Text("level", i), i + 1);
            // Each refused save leaves its values waiting, and they pile up over the 18 rounds
            // until a single TryAgain writes them all.
            EXPECT_FALSE(Preferences::Save());
        }
        EXPECT_EQ(Preferences::CurrentTrouble(), Trouble::Unsaved);
    }
    EXPECT_EQ(Preferences::TryAgain(), Trouble::None);
    // Opened anew, so the checks read what reached the disk and not what was still in memory.
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetInt("level17"), 18);
    EXPECT_EQ(Preferences::GetInt("coins"), 5);
}

TEST_F(PreferencesTest, APlayerIsKnownAlsoWhereTheDiskIsFullFromTheStart) {
    Preferences::SetInt("coins", 5);
    Preferences::Close();
    const Log::Capture log;
    {
        const FullDisk disk;
        // Reading works where writing doesn't, so the player is known, and only the saving is
        // reported as trouble.
        EXPECT_EQ(Preferences::Open(path), Trouble::Unsaved);
        EXPECT_EQ(Preferences::GetInt("coins"), 5);
        Preferences::SetInt("coins", 6);
    }
    EXPECT_EQ(Preferences::TryAgain(), Trouble::None);
    Preferences::Open(path);
    EXPECT_EQ(Preferences::GetInt("coins"), 6);
}

// Permissions don't bind who may do everything.
class AsNobody {
  public:
    // Gives up root's rights while the object lives, as root may write in spite of the
    // permissions. Under any other user nothing changes and the permissions bind anyway. Only the
    // effective user is switched, so the way back stays open.
    AsNobody() { hasChanged = geteuid() == 0 && seteuid(65534) == 0; }
    ~AsNobody() {
        // Going on without the old rights would make later tests fail for reasons that are hard to
        // find, so the program stops here.
        if (hasChanged && seteuid(0) != 0) abort();
    }

  private:
    bool hasChanged;
};

TEST_F(PreferencesTest, AReadOnlyFolderStillTellsWhoPlays) {
    Preferences::SetInt("coins", 5);
    Preferences::Close();
    // The other user has to pass through the parent folder to get to the files at all.
    std::filesystem::permissions(folder.parent_path(), std::filesystem::perms(0755));
    // Sets the permissions of the files within the folder first and then those of the folder
    // itself.
    const auto allow = [this](unsigned folderMode, unsigned fileMode) {
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            std::filesystem::permissions(entry, std::filesystem::perms(fileMode));
        }
        std::filesystem::permissions(folder, std::filesystem::perms(folderMode));
    };
    const Log::Capture log;
    // Everything can be read and nothing written: neither the files nor the folder, where new
    // files would have to go.
    allow(0555, 0444);
    {
        const AsNobody nobody;
        EXPECT_EQ(Preferences::Open(path), Trouble::Unsaved);
        EXPECT_EQ(Preferences::GetInt("coins"), 5);
        // Closed while the rights are still reduced, so nothing is written with root's rights
        // after the brace.
        Preferences::Close();
    }
    allow(0555, 0);
    {
        const AsNobody nobody;
        // Starting afresh here would hide an existing player behind an empty store, so it has to
        // report trouble instead.
        EXPECT_EQ(Preferences::Open(path), Trouble::Unreadable) << "never a new player where a file exists";
        Preferences::Close();
    }
    // Gives the rights back, without which TearDown could not empty the folder unless it ran as
    // root.
    allow(0755, 0644);
}

TEST_F(PreferencesTest, ASecondGameReadsAndNeverWrites) {
    Preferences::SetInt("coins", 5);
    Preferences::Save();
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    Preferences::Close();
    const pid_t first = ForkAtRest();
    if (first == 0) {
        Preferences::Open(path);
        // Tells the parent that the store is open. The child then sleeps and holds it until it is
        // killed.
        if (write(ends[1], "x", 1) != 1) _exit(1);
        pause();
    }
    char ready;
    // Waits for that sign; without it the parent might open the store first and be the one who may
    // write.
    ASSERT_EQ(read(ends[0], &ready, 1), 1);
    EXPECT_EQ(Preferences::Open(path), Trouble::InUse);
    EXPECT_EQ(Preferences::GetInt("coins"), 5);
    Preferences::SetInt("coins", 99);
    EXPECT_FALSE(Preferences::Save());
    kill(first, SIGKILL);
    waitpid(first, nullptr, 0);
    // The system frees what a dead process held, so no lock stays behind. The 99 of the second
    // game must not have been kept for this moment, hence the 5 below.
    EXPECT_EQ(Preferences::Open(path), Trouble::None);
    EXPECT_EQ(Preferences::GetInt("coins"), 5);
}

}  // namespace
