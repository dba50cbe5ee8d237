/*
 * Checks how recipe texts become notes with times in seconds, and how sound is measured, levelled
 * and closed into a loop. Recipes go through a file, since ReadRecipes takes a path, and mistakes
 * come back as a thrown RecipeError. The measuring tests compute their own sines, whose loudness
 * and peak are known beforehand.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

#include "tools/sound_maker/Finish.h"
#include "tools/sound_maker/Meter.h"
#include "tools/sound_maker/Recipe.h"

namespace {

std::vector<ClipRecipe> Read(const std::string& text) {
    const std::string path = testing::TempDir() + "test.recipe";
    std::ofstream(path) << text;
    return ReadRecipes(path);
}

TEST(SoundMaker, ReadsNotesChordsRestsAndParts) {
    const auto clips = Read(
        "loudness -12  # for all\n"
        "clip Tune\n"
        "tempo 120\n"
        "part a 4\n"
        "marimba C4+E4 - A4 . every 1\n"
        "play a a\n"
        "clip Other\n"
        "air 400 to 800 for 0.5 at 1\n");
    ASSERT_EQ(clips.size(), 2u);
    const auto& notes = clips[0].notes;
    // At tempo 120 a beat lasts 0.5 s, so A4 on the third step starts at 1 and the part of 4 beats
    // lasts 2 s. Three notes, played twice, make six.
    ASSERT_EQ(notes.size(), 6u);
    EXPECT_NEAR(notes[0].pitch, 261.6f, 0.1f);
    EXPECT_NEAR(notes[1].pitch, 329.6f, 0.1f);
    EXPECT_NEAR(notes[2].start, 1, 0.01) << "hands are never quite on time";
    EXPECT_DOUBLE_EQ(notes[2].length, 1) << "held for two beats";
    EXPECT_NEAR(notes[3].start, 2, 0.01) << "the second time";
    EXPECT_DOUBLE_EQ(clips[0].length, 4);
    EXPECT_EQ(clips[1].notes.at(0).pitchAtEnd, 800);
    EXPECT_DOUBLE_EQ(clips[1].notes.at(0).start, 1) << "a tempo holds for its clip only";
    EXPECT_EQ(clips[0].loudness, -12);
    EXPECT_EQ(clips[1].loudness, -12);
}

TEST(SoundMaker, GraceNotesAndRollsKeepTheLengthOfTheNote) {
    const auto clips = Read(
        "clip Ornaments\n"
        "qanun D5>C5 . - E5 . every 1 roll 0.5\n");
    const auto& notes = clips[0].notes;
    ASSERT_EQ(notes.size(), 8u) << "the grace note, three strokes, a rest, four strokes";
    EXPECT_GT(notes[0].pitch, notes[1].pitch);
    EXPECT_DOUBLE_EQ(notes[1].start, notes[0].length);
    EXPECT_LT(notes[0].volume, notes[1].volume);
    // No tempo is given and a beat lasts a second: E5 is the fourth step and starts at 3, and its
    // two steps hold four strokes of 0.5, which end at 5.
    EXPECT_DOUBLE_EQ(notes[4].start, 3);
    EXPECT_DOUBLE_EQ(notes[7].start + notes[7].length, 5);
}

TEST(SoundMaker, NamesLineAndReasonOfAMistake) {
    // The last two faults belong to a whole clip and not to one line, so no line number is
    // expected with them.
    const std::pair<const char*, const char*> cases[] = {
        {"clip A\ntrumpet C4\n", ":2: \"trumpet\" is no instrument"},
        {"clip A\nmarimba H4\n", ":2: \"H4\" is neither a note"},
        {"clip A\nmarimba C4 at soon\n", ":2: \"soon\" is not a number"},
        {"clip A\nmarimba C4 at\n", ":2: something is missing after \"at\""},
        {"clip A\nplay chorus\n", ":2: there is no part \"chorus\""},
        {"clip A\n\nclip B\nmarimba C4\n", "clip A is silent"},
        {"clip A\nloop\nmarimba C4\n", "clip A loops and needs a length"},
    };
    for (const auto& [text, message] : cases) {
        try {
            Read(text);
            ADD_FAILURE() << text;
        } catch (const RecipeError& error) {
            EXPECT_THAT(error.message, testing::HasSubstr(message));
        }
    }
}

// The standard's own check: a full sine of 997 Hz on one side measures -3.01 LUFS.
TEST(SoundMaker, MeasuresLoudnessByTheStandard) {
    Stereo sound{std::vector<float>(samplesPerSecond), std::vector<float>(samplesPerSecond)};
    for (int i = 0; i < samplesPerSecond; ++i) {
        sound.left[static_cast<std::size_t>(i)] = static_cast<float>(std::sin(2 * M_PI * 997 * i / samplesPerSecond));
    }
    EXPECT_NEAR(Loudness(sound), -3.01f, 0.05f);
    SetLoudness(sound, -20);
    EXPECT_NEAR(Loudness(sound), -20, 0.05f);
    // A peak of 1 gives -3.01 here, so 10 would need a peak of about 4.5; the limit on the peak
    // wins over the loudness asked for.
    SetLoudness(sound, 10);
    EXPECT_LE(Peak(sound), 0.81f) << "never clips";
}

// Half a minute of silence counts for nothing. A sine at a quarter of the sample rate, sampled beside its peaks, has
// them all the same.
TEST(SoundMaker, MeasuresRecordingsWithoutTheirPauses) {
    Meter tone;
    for (int i = 0; i < 33 * samplesPerSecond; ++i) {
        const bool sounds = i < 3 * samplesPerSecond;
        tone.Add(sounds ? static_cast<float>(std::sin(2 * M_PI * 997 * i / samplesPerSecond)) : 0, 0);
    }
    // Averaged over all 33 seconds the tone would come out about 10.4 lower, near -13.4.
    EXPECT_NEAR(tone.Loudness(), -3.01f, 0.3f);
    EXPECT_NEAR(tone.TruePeak(), 0, 0.1f);

    Meter high;
    for (int i = 0; i < samplesPerSecond; ++i) high.Add(0, static_cast<float>(0.5 * std::sin(M_PI / 4 + M_PI / 2 * i)));
    // The samples are all about 0.354 in size, near -9 dB; only the curve between them reaches
    // 0.5, which is -6.02 dB.
    EXPECT_NEAR(high.TruePeak(), -6.02f, 0.3f);
}

TEST(SoundMaker, WhatRingsOnSoundsUnderTheLoopsBeginning) {
    Stereo sound{{1, 2, 3, 4, 5, 6, 7}, {0, 0, 0, 0, 0, 0, 1}};
    // The tail is longer than the loop of 3 and wraps twice: the seventh sample has index 6 and
    // lands on the first, as 6 mod 3 is 0.
    CloseLoop(sound, 3);
    EXPECT_EQ(sound.left, (std::vector<float>{1 + 4 + 7, 2 + 5, 3 + 6}));
    EXPECT_EQ(sound.right, (std::vector<float>{1, 0, 0}));
}

}  // namespace
