#include "levels/CompressedBlock.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <random>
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

// Whatever the bytes say: the right answer's size or a refusal, and nothing read or written elsewhere.
TEST(CompressedBlock, DamagedBlocksAreRefusedOrUnpackWithinTheirBounds) {
    std::mt19937 random(7);
    for (const char* name : {"mixed.level1", "mixed.level3", "abcd.level3"}) {
        const Bytes sound = ReadSample(name);
        for (int i = 0; i < 2000; ++i) {
            Bytes broken = sound;
            if (i % 3 == 0) broken.resize(random() % broken.size());
            for (int j = 0; j < 3 && !broken.empty(); ++j)
                broken[random() % broken.size()] = static_cast<std::uint8_t>(random());
            try {
                EXPECT_LE(CompressedBlock::Unpack(broken, enough).size(), enough);
            } catch (const CompressedBlock::Damaged&) {
            }
        }
    }
    EXPECT_THROW(CompressedBlock::Unpack(ReadSample("mixed.level3"), 100), CompressedBlock::Damaged);
}

}  // namespace
