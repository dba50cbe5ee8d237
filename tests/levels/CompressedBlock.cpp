#include "levels/CompressedBlock.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <string>

namespace {

using Bytes = std::vector<std::uint8_t>;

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

TEST(CompressedBlock, IsRefusedWhereItHoldsMoreThanAsked) {
    EXPECT_THROW(CompressedBlock::Unpack(ReadSample("mixed.level3"), 100), CompressedBlock::Damaged);
}

}  // namespace
