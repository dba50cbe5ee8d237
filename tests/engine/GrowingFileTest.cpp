/*
 * Tests a file that grows by appending and can be replaced, cut or deleted in between, by keeping
 * the expected content in a string beside it. A second group sends random bytes through Base64 and
 * Gzip and back, and damages them.
 */
#include "engine/storage/GrowingFile.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "engine/base/Base64.h"
#include "engine/base/Guid.h"
#include "engine/base/Gzip.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"

namespace {

TEST(GrowingFileTest, NothingThatIsAppendedGetsLostWhileTheRestIsReplaced) {
    const std::string path = std::filesystem::path(testing::TempDir()) / "growing" / "file";
    std::string expected;
    // A fixed seed repeats the same sequence of calls in every run.
    std::mt19937 random(1);
    {
        GrowingFile file(path);
        for (int i = 0; i < 3000; ++i) {
            const std::string line = Text(i, "\n");
            // About one round in twenty replaces the content and one in two hundred of the rest
            // deletes it. The append that follows at once must land after the new content.
            if (random() % 20 == 0) {
                expected = Text("new at ", i, "\n");
                file.Replace(expected);
            } else if (random() % 200 == 0) {
                expected.clear();
                file.Delete();
            }
            ASSERT_TRUE(file.Append(line));
            expected += line;
        }
    }
    EXPECT_EQ(Files::Read(path), expected);
    GrowingFile again(path);
    EXPECT_EQ(again.Length(), expected.size());
    again.Cut(4);
    again.Append("!");
    EXPECT_EQ(Files::Read(path), expected.substr(0, 4) + "!");
}

TEST(GrowingFileTest, AFullDiskTakesAllOrNothing) {
    // On Linux every write to this device fails as if the disk were full.
    GrowingFile full("/dev/full");
    EXPECT_FALSE(full.Append("something"));
    EXPECT_EQ(full.Length(), 0u);
}

TEST(PackingTest, BytesComeBackAndDamageIsNoticed) {
    std::mt19937 random(2);
    for (const std::size_t size : {0, 1, 2, 3, 1000, 100'000}) {
        std::string bytes(size, '\0');
        // Only 40 different values, zero among them, so the bytes can be packed well and may
        // contain zeros.
        for (char& byte : bytes) byte = static_cast<char>(random() % 40);
        EXPECT_EQ(Base64::Decode(Base64::Encode(bytes)), bytes);
        const std::string packed = Gzip::Compress(bytes);
        EXPECT_EQ(Gzip::Decompress(packed), bytes);
        EXPECT_FALSE(Gzip::Decompress(packed.substr(0, packed.size() - 1)));
        // The limit of half the size is too small for anything but empty content: for one byte it
        // is 0.
        EXPECT_EQ(Gzip::Decompress(packed, size / 2).has_value(), size == 0);
    }
    EXPECT_EQ(Base64::Encode("any carnal pleas"), "YW55IGNhcm5hbCBwbGVhcw==");
    // These lack padding, have it in the wrong place or too much of it, or use characters outside
    // the alphabet.
    for (const char* bad : {"YW5", "YW5=5", "Y===", "????", "="}) EXPECT_FALSE(Base64::Decode(bad)) << bad;
    EXPECT_EQ(NewGuidWithHyphens().size(), 36u);
    EXPECT_NE(NewGuid(), NewGuid());
}

}  // namespace
