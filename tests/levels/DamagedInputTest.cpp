// Throws damaged bytes at everything that reads levels from files or downloads. The sanitizers are the judges.
// FUZZ_SECONDS=600 makes it go on for ten minutes.
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <random>

#include "engine/base/Log.h"
#include "levels/LevelFile.h"
#include "levels/LevelTemplate.h"
#include "levels/LevelValidation.h"
#include "levels/LevelsUpdate.h"
#include "levels/MapStatus.h"
#include "tests/levels/Samples.h"

namespace {

using Bytes = std::vector<uint8_t>;

Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

Bytes ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Makes random changes from a seed, so the same seed and the same calls give the same damage
// again.
class Damager {
  public:
    explicit Damager(unsigned seed) : random(seed) {}

    // Takes its own copy and applies one to four changes to it. Cutting can leave nothing, so the
    // loop also stops at an empty block, where no place could be chosen.
    Bytes Damage(Bytes bytes) {
        for (int i = 1 + Below(4); i > 0 && !bytes.empty(); --i) {
            const int place = Below(static_cast<int>(bytes.size()));
            switch (Below(6)) {
                case 0:
                    bytes[place] = static_cast<uint8_t>(random());
                    break;
                case 1:
                    bytes[place] ^= static_cast<uint8_t>(1 << Below(8));
                    break;
                case 2:
                    bytes.resize(place);
                    break;
                case 3:
                    bytes.insert(bytes.begin() + place, static_cast<uint8_t>(random()));
                    break;
                case 4:
                    bytes.erase(bytes.begin() + place);
                    break;
                default:
                    Repeat(bytes, place);
            }
        }
        return bytes;
    }
    // Gives 0 to count - 1. The count must be above zero, as it is the divisor.
    int Below(int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); }

  private:
    // Inserts a run of 1 to 40 bytes at a random place, cut off at the end: from place 90 of 100
    // at most 10 are taken. The run is copied first, because a vector can't insert a range of
    // itself.
    void Repeat(Bytes& bytes, int place) {
        const int end = std::min<int>(place + 1 + Below(40), static_cast<int>(bytes.size()));
        const Bytes part(bytes.begin() + place, bytes.begin() + end);
        bytes.insert(bytes.begin() + Below(static_cast<int>(bytes.size())), part.begin(), part.end());
    }
    std::mt19937 random;
};

// Damage may go unnoticed, but levels that were accepted must survive being written and read again
// unchanged.
void ReadUpdate(const Bytes& bytes) {
    const auto levels = LevelsUpdate::Read(bytes);
    if (levels) {
        EXPECT_EQ(LevelsUpdate::Read(LevelsUpdate::Write(*levels)), levels);
    }
}

void ReadLevel(const Bytes& bytes) {
    // Looks at the bytes without copying them. The language differs from the one the plain sample
    // was written in, and the content check runs only on what could be read.
    const auto level = LevelFile::Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, "Arabic");
    if (level) LevelValidation::FindFaultInContent(*level);
}

void ReadMapStatus(const Bytes& bytes) {
    MapStatusData::Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

struct Sample {
    void (*read)(const Bytes&);
    Bytes bytes;
};

std::vector<Sample> Samples() {
    return {
        {ReadUpdate, LevelsUpdate::Write({{3, PlainLevel()}})},
        {ReadLevel, ToBytes(LevelFile::Write(PlainLevel(), "English"))},
        {ReadLevel, ReadFile("assets/levels/default/level_200.json")},
        {ReadMapStatus, ToBytes(R"({"myScores":[1,200,3],"friends":[{"id":"7","facebookId":"x","level":2}]})")},
    };
}

}  // namespace

TEST(DamagedInput, IsNeverBelieved) {
    // Without the variable the seed is 1 and the end is now, so each run repeats the same 4000
    // rounds. With it the seed is random, and the rounds go on until both the number and the time
    // are reached.
    const char* seconds = std::getenv("FUZZ_SECONDS");
    const unsigned seed = seconds ? std::random_device()() : 1;
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 0);
    // Printed so that the seed of a random run is known when it fails.
    std::cout << "seed " << seed << std::endl;

    const std::vector<Sample> samples = Samples();
    Damager damager(seed);
    for (size_t i = 0; i < 4000 || std::chrono::steady_clock::now() < end; ++i) {
        // Lives for one round and keeps the log messages about broken input out of the output.
        const Log::Capture quiet;
        // Takes the samples in turn, 1000 rounds for each of the four. Damage works on a copy, so
        // each round starts from the whole sample again.
        const Sample& sample = samples[i % samples.size()];
        sample.read(damager.Damage(sample.bytes));
    }
}
