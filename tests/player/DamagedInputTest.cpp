// Throws damaged bytes at everything that reads levels from files or downloads. The sanitizers are the judges.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/Log.h"
#include "levels/CompressedBlock.h"
#include "levels/LevelFile.h"
#include "levels/LevelTemplate.h"
#include "levels/LevelValidation.h"
#include "levels/MapStatus.h"
#include "player/levels/LevelsUpdate.h"
#include "tests/Damager.h"
#include "tests/levels/Samples.h"

namespace {

Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

Bytes ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Damage need not make an update unreadable. If levels do come out, they must survive being
// written and read again.
void ReadUpdate(const Bytes& bytes) {
    const auto levels = LevelsUpdate::Read(bytes);
    if (levels) {
        EXPECT_EQ(LevelsUpdate::Read(LevelsUpdate::Write(*levels)), levels);
    }
}

// What the validation finds does not matter here, only that it can cope with a level made from
// damaged text.
void ReadLevel(const Bytes& bytes) {
    const auto level = LevelFile::Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, "Arabic");
    if (level) LevelValidation::FindFaultInContent(*level);
}

void ReadMapStatus(const Bytes& bytes) {
    MapStatusData::Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

// Refusing the block with Damaged is a proper answer, while another exception would fail the test.
// What does unpack must keep to the limit of 65536 bytes, whatever size the damaged bytes claim.
void ReadPacked(const Bytes& bytes) {
    try {
        EXPECT_LE(CompressedBlock::Unpack(bytes, 1 << 16).size(), size_t{1} << 16);
    } catch (const CompressedBlock::Damaged&) {
    }
}

// Pairs undamaged bytes with the reader that understands them.
struct Sample {
    void (*read)(const Bytes&);
    Bytes bytes;
};

std::vector<Sample> Samples() {
    return {
        {ReadUpdate, LevelsUpdate::Write({{3, PlainLevel()}})},
        {ReadLevel, ToBytes(LevelFile::Write(PlainLevel(), "English"))},
        {ReadLevel, ReadFile("assets/levels/default/level_200.json")},
        {ReadPacked, ReadFile("tests/levels/samples/mixed.level1")},
        {ReadPacked, ReadFile("tests/levels/samples/mixed.level3")},
        {ReadMapStatus, ToBytes(R"({"myScores":[1,200,3],"friends":[{"id":"7","facebookId":"x","level":2}]})")},
    };
}

}  // namespace

TEST(DamagedInput, IsNeverBelieved) {
    const std::vector<Sample> samples = Samples();
    size_t next = 0;
    // Takes the samples in turn: with six of them, round 6 is back at the first. The samples are
    // const, so each round damages fresh bytes and the harm does not add up.
    DamageManyTimes(4000, [&](Damager& damager) {
        // Holds back the log for this round, as the readers may complain thousands of times.
        const Log::Capture quiet;
        const Sample& sample = samples[next++ % samples.size()];
        sample.read(damager.Damage(sample.bytes));
    });
}
