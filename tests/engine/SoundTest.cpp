/*
 * Checks playback by listening to the samples that come out as well as by asking the channel for
 * its state. The fixture drives the clock by hand; HearFrame moves it by one frame of 0.05 s,
 * updates the sound and returns the loudest sample the ear met. Tones are written to disk with
 * libsndfile and read back as clips, so decoding is tested along the way. The times and positions
 * expected follow from counting frames.
 */
#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/sound/Recording.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundChannel.h"
#include "engine/time/Clock.h"

namespace {

constexpr double frame = 0.05;
constexpr float silence = 0.001f;  // the device dithers

// Plays into an ear that remembers the loudest sample of each frame.
class SoundTest : public testing::Test {
  protected:
    SoundTest() {
        Clock::DriveByHand();
        Sound::Open();
        Sound::ListenTo([this](std::span<const std::int16_t> sound) {
            for (const int sample : sound) loudest = std::max(loudest, std::abs(sample) / 32768.0f);
        });
    }
    // The ear captures this fixture and has to be taken off before it is gone. The channel, being
    // a member, is destroyed after this body and so after the device was closed.
    ~SoundTest() override {
        Sound::ListenTo({});
        Sound::Close();
        Clock::FollowSystem();
    }

    float HearFrame() {
        loudest = 0;
        Clock::BeginFrame(frame);
        Sound::Update();
        return loudest;
    }
    float HearSeconds(double seconds) {
        float last = 0;
        // Half a frame is taken off because sums of 0.05 are inexact: one just short of the end
        // would otherwise add a frame. For 0.25 five frames run. Only the last one's loudness is
        // returned.
        for (double t = 0; t < seconds - frame / 2; t += frame) last = HearFrame();
        return last;
    }

    // A tone that fills whole frames, so that a loop of it has no gap.
    static ClipRef Tone(double seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16) {
        // Each call writes over the same file, and its name has no ending that would tell the
        // format.
        const std::string path = testing::TempDir() + "tone";
        SF_INFO info{};
        info.samplerate = Sound::samplesPerSecond;
        info.channels = 1;
        info.format = format;
        std::vector<float> samples(static_cast<std::size_t>(seconds * info.samplerate));
        for (std::size_t i = 0; i < samples.size(); ++i) {
            samples[i] = 0.25f * std::sin(static_cast<float>(i) * 2 * 3.14159265f * 441 / 44100);
        }
        SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
        sf_writef_float(file, samples.data(), static_cast<sf_count_t>(samples.size()));
        sf_close(file);
        return SoundClip::FromFile(path);
    }

    SoundChannel channel;

  private:
    float loudest = 0;
};

TEST_F(SoundTest, PlaysOnceAndEnds) {
    channel.Play(Tone(0.5));
    EXPECT_GT(HearSeconds(0.25), 0.1f);
    EXPECT_NEAR(channel.Position(), 0.25 * 44100, 64);
    EXPECT_TRUE(channel.IsPlaying());
    HearSeconds(0.3);
    EXPECT_FALSE(channel.IsPlaying());
    EXPECT_LT(HearFrame(), silence);
}

TEST_F(SoundTest, LoopsUntilStopped) {
    channel.Play(Tone(0.2), true);
    for (int i = 0; i < 40; ++i) ASSERT_GT(HearFrame(), 0.1f) << "frame " << i;
    channel.Stop();
    EXPECT_FALSE(channel.IsPlaying());
    // The first frame after the stop is not judged; the sound has to be gone by the second.
    HearFrame();
    EXPECT_LT(HearFrame(), silence);
}

TEST_F(SoundTest, PitchIsTheSpeedOfPlaying) {
    channel.SetPitch(2);
    channel.Play(Tone(0.5));
    HearSeconds(0.2);
    // Twice the speed covers 0.4 s of the clip in 0.2 s; another 0.1 s would reach 0.6, beyond its
    // end at 0.5.
    EXPECT_NEAR(channel.Position(), 0.4 * 44100, 128);
    HearSeconds(0.1);
    EXPECT_FALSE(channel.IsPlaying());
}

TEST_F(SoundTest, OneShotsOverlapAndShareVolumeAndStop) {
    const ClipRef tone = Tone(1);
    channel.PlayOver(tone);
    const float one = HearSeconds(0.1);
    channel.PlayOver(tone);
    EXPECT_GT(HearSeconds(0.1), one * 1.5f);  // the tone repeats each tenth of a second: both are in step
    channel.SetVolume(0);
    HearFrame();
    EXPECT_LT(HearFrame(), silence);
    channel.Stop();
    EXPECT_FALSE(channel.IsPlaying());
}

TEST_F(SoundTest, FadesWhilePausedAndStops) {
    Clock::HoldScale("pause", 0);
    channel.Play(Tone(0.2), true);
    const float full = HearSeconds(0.1);
    channel.FadeTo(0, 0.5f, AfterFade::Stop);
    EXPECT_TRUE(channel.IsFadingOut());
    // The last of the five frames begins 0.2 s into the fade of 0.5 s, where 0.6 of the level is
    // left; that lies inside a half plus or minus a fifth.
    EXPECT_NEAR(HearSeconds(0.25), full / 2, full / 5);  // the loudest is heard as the frame begins
    channel.PlayOver(Tone(1));                           // what starts during a fade is not part of it
    HearSeconds(0.3);
    EXPECT_FALSE(channel.IsFadingOut());
    EXPECT_NEAR(HearFrame(), full, full / 8);
    Clock::ReleaseScale("pause");
}

TEST_F(SoundTest, RisesFromSilence) {
    channel.Play(Tone(0.2), true, 1);
    EXPECT_LT(HearFrame(), 0.02f);
    EXPECT_TRUE(channel.IsFadingIn());
    HearSeconds(0.45);
    EXPECT_NEAR(channel.Level(), 0.5f, 0.01f);
}

TEST_F(SoundTest, ReadsOggAndMp3) {
    for (const int format : {SF_FORMAT_OGG | SF_FORMAT_VORBIS, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III}) {
        const ClipRef clip = Tone(0.5, format);
        ASSERT_TRUE(clip);
        // Lossy formats may pad the sound at its ends, so the length is checked loosely.
        EXPECT_NEAR(clip->Length(), 0.5f, 0.06f);
        channel.Play(clip);
        HearSeconds(0.2);
        EXPECT_GT(HearFrame(), 0.1f);
    }
}

TEST_F(SoundTest, IsRecorded) {
    const std::string path = testing::TempDir() + "recording.wav";
    ASSERT_TRUE(Sound::RecordTo(path));
    channel.Play(Tone(0.2));
    HearSeconds(0.5);
    Sound::ListenTo({});  // closes the file

    const ClipRef recording = SoundClip::FromFile(path);
    ASSERT_TRUE(recording);
    // Longer than the tone of 0.2 s: the silence after it is recorded too.
    EXPECT_NEAR(recording->Length(), 0.5f, 0.001f);
    const Log::Capture log;
    EXPECT_FALSE(Sound::RecordTo("no/such/folder.wav"));
    EXPECT_TRUE(log.Has("no/such/folder.wav"));
}

TEST_F(SoundTest, NamesABrokenFileAndGoesOnInSilence) {
    const std::string path = testing::TempDir() + "broken.ogg";
    std::ofstream(path) << "OggS and nothing more";
    const Log::Capture log;
    channel.Play(SoundClip::FromFile(path));
    channel.PlayOver(SoundClip::FromFile("no/such.ogg"));
    EXPECT_TRUE(log.Has(path));
    EXPECT_TRUE(log.Has("no/such.ogg"));
    EXPECT_FALSE(channel.IsPlaying());
    EXPECT_LT(HearFrame(), silence);
}

TEST_F(SoundTest, LongClipsPlayTheSameWithoutBeingDecodedWhole) {
    const ClipRef music = Tone(21, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
    ASSERT_TRUE(music->IsStreamed());
    channel.Play(music, true);
    HearSeconds(5);
    EXPECT_NEAR(channel.Position(), 5 * 44100, 64);
    channel.SetPosition(20 * 44100);
    for (int i = 0; i < 40; ++i) ASSERT_GT(HearFrame(), 0.1f) << "frame " << i;  // over the seam
    // From 20 s on, 40 frames of 0.05 s lead to 22 s; a clip of 21 s is then one second into its
    // next round.
    EXPECT_NEAR(channel.Position(), 44100, 64);

    channel.Play(music);
    channel.SetPosition(20 * 44100);
    HearSeconds(0.8);
    EXPECT_TRUE(channel.IsPlaying());
    HearSeconds(0.3);
    EXPECT_FALSE(channel.IsPlaying());
    EXPECT_LT(HearFrame(), silence);
}

TEST_F(SoundTest, ManyOneShotsTakeTheOldestVoicesAndSpareLoops) {
    SoundChannel loop;
    loop.Play(Tone(0.2), true);
    const ClipRef tone = Tone(1);
    // No frame passes between these starts. The loop began before them all, so simply taking the
    // oldest voice would silence it.
    for (int i = 0; i < 200; ++i) channel.PlayOver(tone);
    HearFrame();
    EXPECT_TRUE(loop.IsPlaying());
    EXPECT_TRUE(channel.IsPlaying());
}

TEST_F(SoundTest, ClipsOutliveTheirFileAndTheDevice) {
    ClipRef clip = Tone(0.5);
    channel.Play(clip);
    // The fixture closes the device again afterwards, so a second closing has to be harmless; the
    // clip too is let go only after the device.
    Sound::Close();
    EXPECT_FALSE(channel.IsPlaying());
    clip = nullptr;
}

}  // namespace
