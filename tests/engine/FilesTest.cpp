/*
 * Checks how files are written, read, tidied up and named, in a folder of its own under the
 * system's temporary directory. Writing goes through an unfinished file beside the target, which
 * takes the target's place only on Finish. Several tests therefore count the folder's entries to
 * see that nothing was left over or wrongly deleted.
 */
#include "engine/storage/Files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"

namespace {

class FilesTest : public testing::Test {
  protected:
    // The members are set before this body runs, in the order of their declaration, which is why
    // path may use folder.
    FilesTest() { std::filesystem::remove_all(folder); }
    ~FilesTest() override { std::filesystem::remove_all(folder); }
    std::size_t Count() const {
        return static_cast<std::size_t>(std::distance(std::filesystem::directory_iterator(folder), {}));
    }
    const std::string folder = std::filesystem::temp_directory_path() / Text("files_test_", getpid());
    const std::string path = folder + "/deep/note";
};

TEST_F(FilesTest, AFileIsReplacedAsAWholeOrNotAtAll) {
    EXPECT_FALSE(Files::Read(path));
    ASSERT_TRUE(Files::Write(path, "old"));
    {
        // Goes out of scope without Finish, so the old content must survive both during and after
        // the writing.
        FileWriter dropped(path);
        dropped.Append("half of the n");
        EXPECT_EQ(Files::Read(path), "old");
    }
    EXPECT_EQ(Files::Read(path), "old");
    FileWriter writer(path);
    writer.Append("new ");
    writer.Append("text");
    EXPECT_TRUE(writer.Finish());
    EXPECT_EQ(Files::Read(path), "new text");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder + "/deep"), {}), 1) << "nothing is left over";
}

TEST_F(FilesTest, WhatAKilledGameLeftUnfinishedGoesAtTheNextStart) {
    ASSERT_TRUE(Files::Write(path, "whole"));
    if (fork() == 0) {
        const FileWriter unfinished(path);
        // Skips the writer's destructor, as a kill would, so the unfinished file stays behind.
        _exit(0);
    }
    wait(nullptr);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder + "/deep"), {}), 2);
    for (const char* ofOthers : {"film.part", "film.1-x.part", "-.part"})
        Files::Write(folder + "/deep/" + ofOthers, "x");
    Files::DeleteUnfinished(folder);
    // The note and the three similar names of others stay; only the writer's leftover goes.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder + "/deep"), {}), 4);
    EXPECT_EQ(Files::Read(path), "whole");
    Files::DeleteUnfinished(folder + "/nowhere");
}

TEST_F(FilesTest, WhatCanNotBeWrittenIsReported) {
    ASSERT_TRUE(Files::Write(folder + "/file", "a file is no folder"));
    const Log::Capture log;
    EXPECT_FALSE(Files::Write(folder + "/file/within", "x"));
    EXPECT_TRUE(log.Has("was not written"));
    // A folder with something in it can't be replaced by a file, so this write fails at its last
    // step.
    std::filesystem::create_directories(folder + "/taken/inside");
    EXPECT_FALSE(Files::Write(folder + "/taken", "x"));
    // Only "file" and "taken" are there, so the failed writes left nothing behind.
    EXPECT_EQ(Count(), 2u);
}

TEST_F(FilesTest, WhatMayNeverEndIsNotRead) {
    std::filesystem::create_directories(folder);
    ASSERT_EQ(mkfifo((folder + "/pipe").c_str(), 0600), 0);
    // Opening a pipe without a writer would block, /dev/zero has no end, and a folder has no
    // content to read.
    for (const std::string& endless : {folder + "/pipe", std::string("/dev/zero"), folder}) {
        EXPECT_FALSE(Files::Read(endless)) << endless;
    }
}

TEST_F(FilesTest, NamesStayWithinTheirFolder) {
    for (const char* name : {"levels.json", "..hidden", "جزر", "a b"}) EXPECT_TRUE(Files::IsPlainName(name)) << name;
    for (const char* name : {"", ".", "..", "../x", "a/b", "a\\b", "c:x"}) {
        EXPECT_FALSE(Files::IsPlainName(name)) << name;
    }
    // The length is given because a plain literal would end at the zero byte and pass as "a".
    EXPECT_FALSE(Files::IsPlainName(std::string_view("a\0b", 3)));
}

TEST_F(FilesTest, FreeSpaceIsKnownForAFolderThatDoesNotExistYet) {
    EXPECT_GT(Files::FreeSpace(folder + "/not/yet"), 0u);
}

}  // namespace
