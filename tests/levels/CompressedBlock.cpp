/*
 * Checks that blocks packed by another program at two levels unpack to their originals, and that
 * whatever Store writes can be read back. A handmade block tests a copy close to the end, and a
 * limit that is too small must end in Damaged.
 */
#include "levels/CompressedBlock.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <string>

namespace {

using Bytes = std::vector<std::uint8_t>;

// The path is relative to the working directory. A file that can't be opened gives no bytes, which
// the test catches for the originals.
Bytes ReadSample(const std::string& name) {
    std::ifstream file("tests/levels/samples/" + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

constexpr std::size_t enough = 1 << 20;

TEST(CompressedBlock, UnpacksWhatAnotherProgramPacked) {
    for (const std::string name : {"abcd", "mixed", "noise", "short"}) {
        const Bytes original = ReadSample(name);
        ASSERT_FALSE(original.empty()) << name;
        for (const char* level : {".level1", ".level3"}) {
            EXPECT_EQ(CompressedBlock::Unpack(ReadSample(name + level), enough), original) << name << level;
        }
        EXPECT_EQ(CompressedBlock::Unpack(CompressedBlock::Store(original), enough), original);
    }
}

TEST(CompressedBlock, TheLastCopyMayBeginElevenBytesBeforeTheEnd) {
    // The length is given because the block contains zero bytes, where a plain C string would end.
    // The copy repeats 7 bytes from position 7 of 18, so 11 remain.
    const std::string packed("\x4d\x14\x12\x80\x00\x00\x80island \xd2\x01game", 20);
    const Bytes bytes = CompressedBlock::Unpack(Bytes(packed.begin(), packed.end()), enough);
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), "island island game");
}

TEST(CompressedBlock, IsRefusedWhereItHoldsMoreThanAsked) {
    EXPECT_THROW(CompressedBlock::Unpack(ReadSample("mixed.level3"), 100), CompressedBlock::Damaged);
}

}  // namespace
