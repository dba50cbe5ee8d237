/*
 * Drives a SoundManager through frames stepped by hand and checks what a player would hear:
 * gating, fades, delays, completions, volume, interruptions and downloaded clips. The fixture
 * deletes the preferences, selects English, creates one manager and lets a frame pass before each
 * test. The tests then mix static calls such as Play and Stop with calls on the manager they hold.
 * Frame counts stand for steps of 0.1 s, so Frames(5) is half a second. Tests that hold the clock,
 * listen to the sound or move the data folder undo this at their end, because it isn't kept in the
 * fixture.
 */
#include "ui/sound/SoundManager.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "core/downloads/AssetBundleDownloadManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/sound/Sound.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "tests/FramesUntil.h"
#include "tests/core/DrivenWorld.h"
#include "ui/text/Localization.h"

namespace {

class SoundManagerTest : public DrivenWorld {
  protected:
    SoundManagerTest() {
        // Goes before the manager is created, since a test may have stored a sfxVolume of 0.
        QXPrefs::DeleteAll();
        Localization::SetLanguage("English");
        manager = &Object::Create("sounds").Add<SoundManager>();
        NotificationCenter::Post(NotificationType::MenuStarted);
        Frames(1);
    }

    void ChangeLanguage(const char* language) {
        // The language is set before the post, so that a listener who asks for it gets the new
        // one.
        Localization::SetLanguage(language);
        NotificationCenter::Post(NotificationType::ChangedLanguage);
    }

    SoundManager* manager;
};

using enum SoundEvent;

TEST_F(SoundManagerTest, EveryEventOfTheTableSoundsInEveryLanguage) {
    // Captures from here on, so that the last check covers the language changes as well as the
    // events.
    const Log::Capture log;
    const Json table = ParseJson(*Files::Read("assets/sounds/events.json"));
    // The letters that must have a clip in each language. Italian, for example, goes without j, k,
    // w, x and y, while signs such as ! and @ stand for special letters.
    const std::pair<const char*, std::string_view> lettersOf[] = {
        {"Arabic", "abcdefghijklmnopqrstuvwxyz!@#$%^&"}, {"English", "abcdefghijklmnopqrstuvwxyz"},
        {"French", "abcdefghijklmnopqrstuvwxyz"},        {"Italian", "abcdefghilmnopqrstuvz"},
        {"German", "abcdefghijklmnopqrstuvwxyz!@#"},     {"Spanish", "abcdefghijlmnopqrstuvxyz!"},
        {"Portuguese", "abcdefghijlmnopqrstuvxz!"}};
    for (const auto& [language, letters] : lettersOf) {
        ChangeLanguage(language);
        manager->SetSfxVolume(1);
        for (const auto& [name, config] : table.at("events").items()) {
            const SoundEvent event = FromName<SoundEvent>(name).value_or(Null);
            // Not every language has every letter, so letters are checked below against their own
            // list, by clip length.
            if (config.value("category", "") == "Letters") continue;
            SoundManager::Play(event);
            EXPECT_TRUE(SoundManager::IsPlaying(event)) << language << " " << name;
            SoundManager::Stop(event);
        }
        for (const char letter : letters) {
            EXPECT_GT(manager->GetClipLength(GetSoundEventForLetter(letter)), 0) << language << " " << letter;
        }
        // The same events play again in the next language, and an event sounds only once a frame,
        // so a frame has to pass first.
        Frames(1);
    }
    // The message is built only when the check fails, so front() isn't asked of an empty list.
    EXPECT_TRUE(log.Lines().empty()) << log.Lines().front();
}

// Stop doesn't lift the gate: the second Play of ButtonClick is refused although the first is
// silent already. The gate belongs to one event, as CloseButton still starts in the same frame.
TEST_F(SoundManagerTest, AnEventSoundsOnceAFrameAlsoInAPause) {
    SoundManager::Play(ButtonClick);
    SoundManager::Stop(ButtonClick);
    SoundManager::Play(ButtonClick);
    EXPECT_FALSE(SoundManager::IsPlaying(ButtonClick));
    SoundManager::Play(CloseButton);
    EXPECT_TRUE(SoundManager::IsPlaying(CloseButton));

    // At a time scale of 0 the gate must still open with each frame; one that compared scaled
    // times would stay shut.
    Clock::HoldScale("pause", 0);
    for (int i = 0; i < 3; ++i) {
        Frames(1);
        SoundManager::Play(ButtonClick);
        EXPECT_TRUE(SoundManager::IsPlaying(ButtonClick)) << i;
        SoundManager::Stop(ButtonClick);
    }
    Clock::ReleaseScale("pause");
}

// Stop without a fade time still fades a loop: it plays on in the frame of the call and is gone
// one frame later. A Loop during that fade takes the stop back, so the sound is still there after
// two more frames.
TEST_F(SoundManagerTest, ALoopNeverEndsAtOnce) {
    SoundManager::Loop(CoinLoop);
    Frames(2);
    SoundManager::Stop(CoinLoop);
    EXPECT_TRUE(SoundManager::IsPlaying(CoinLoop)) << "it fades";
    SoundManager::Loop(CoinLoop);
    Frames(2);
    EXPECT_TRUE(SoundManager::IsPlaying(CoinLoop)) << "wanted again";
    SoundManager::Stop(CoinLoop);
    Frames(1);
    EXPECT_FALSE(SoundManager::IsPlaying(CoinLoop));
}

// Delays run in unscaled time: with the scale at 0, the 0.5 s are still pending after 4 frames and
// over after 6. Stop also cancels a Play that hasn't begun to sound.
TEST_F(SoundManagerTest, ADelayRunsWhilePausedAndCanBeStopped) {
    Clock::HoldScale("pause", 0);
    SoundManager::Play(GameWin, 0.5f);
    SoundManager::Play(GameLose, 0.5f);
    SoundManager::Stop(GameLose);
    Frames(4);
    EXPECT_FALSE(SoundManager::IsPlaying(GameWin));
    Frames(2);
    EXPECT_TRUE(SoundManager::IsPlaying(GameWin));
    EXPECT_FALSE(SoundManager::IsPlaying(GameLose));
    Clock::ReleaseScale("pause");
}

TEST_F(SoundManagerTest, CompletionComesWithTheEndOrInTheNextFrame) {
    int completed = 0;
    const auto count = [&] { ++completed; };
    // Each of the three calls owes one completion, even if nothing sounds. The two silent ones
    // complete in the next frame and not inside Play, hence 0 and then 2; this one completes when
    // its clip ends, which makes 3.
    SoundManager::Play(ButtonClick, 0, count);
    SoundManager::Play(ButtonClick, 0, count);  // gated
    SoundManager::Play(UNUSED12, 0, count);     // without clips
    EXPECT_EQ(completed, 0);
    Frames(1);
    EXPECT_EQ(completed, 2);
    // The division gives the clip's length in frames, cut to a whole number, and the 2 make up for
    // the cut and the step that reports the end. A clip of 0.25 s would get 2 + 2 = 4 frames.
    Frames(static_cast<int>(manager->GetClipLength(ButtonClick) / 0.1f) + 2);
    EXPECT_EQ(completed, 3);
}

TEST_F(SoundManagerTest, LoopsFadeInAndOutOnceAlsoByReference) {
    for (const SoundEvent event : {Rain, PowerUpReplenished}) {
        SoundManager::Loop(event, 1);
        Frames(5);
        SoundManager::Loop(event, 1);  // changes nothing
        Frames(6);
        EXPECT_TRUE(SoundManager::IsPlaying(event));
        // The fade of 1 s takes 10 frames. If the second Stop, after 5 frames, began it again, it
        // would last until frame 15 and the loop would still be playing at the check after 11.
        SoundManager::Stop(event, 1);
        Frames(5);
        SoundManager::Stop(event, 1);  // doesn't begin again
        EXPECT_TRUE(SoundManager::IsPlaying(event));
        Frames(6);
        EXPECT_FALSE(SoundManager::IsPlaying(event));
    }
}

TEST_F(SoundManagerTest, LettersRiseAndTheLastOneFades) {
    SoundManager::PlayLetterSound('c', 1);
    Frames(1);
    // A new letter makes the one before it fade: both sound in the frame of the call, and three
    // frames later only the newer is left.
    SoundManager::PlayLetterSound('a', 2);
    EXPECT_TRUE(SoundManager::IsPlaying(LetterC));
    EXPECT_TRUE(SoundManager::IsPlaying(LetterA));
    Frames(3);
    EXPECT_FALSE(SoundManager::IsPlaying(LetterC));
    EXPECT_TRUE(SoundManager::IsPlaying(LetterA));
}

// Upper and lower case share one event, and a character without an event of its own, such as '-',
// falls back to LetterA. So does a plain letter given to GetSpecialLetterSoundEvent.
TEST_F(SoundManagerTest, LettersHaveTheirSounds) {
    const std::pair<char, SoundEvent> cases[] = {{'a', LetterA},        {'Q', LetterQ},        {'z', LetterZ},
                                                 {'@', SpecialLetter2}, {'&', SpecialLetter7}, {'-', LetterA}};
    for (const auto& [letter, event] : cases) EXPECT_EQ(GetSoundEventForLetter(letter), event) << letter;
    EXPECT_EQ(GetSpecialLetterSoundEvent('q'), LetterA);
}

TEST_F(SoundManagerTest, VolumeIsKeptAndSilencesLoops) {
    SoundManager::Loop(Rain);
    int loudest = 0;
    Sound::ListenTo([&](std::span<const std::int16_t> sound) {
        // Starts again with each block, so that loudest tells of the newest one and the loud
        // blocks before the change of volume don't count.
        loudest = 0;
        for (const int sample : sound) loudest = std::max(loudest, std::abs(sample));
    });
    Frames(2);
    EXPECT_GT(loudest, 100);
    manager->SetSfxVolume(0);
    Frames(2);
    EXPECT_LT(loudest, 10);
    // The default of 1 would come back if nothing had been stored, so 0 proves that the volume was
    // written.
    EXPECT_EQ(QXPrefs::GetFloat("sfxVolume", 1), 0);
    // The listener refers to a local variable and must be gone before that variable is.
    Sound::ListenTo({});
}

TEST_F(SoundManagerTest, AnInterruptionHoldsAllSoundsWhereTheyAre) {
    int heard = 0;
    // Counts samples, silent ones too, so 0 means that the output stood still and not that it
    // played silence.
    Sound::ListenTo([&heard](std::span<const std::int16_t> sound) { heard += static_cast<int>(sound.size()); });
    SoundManager::Play(GameWin);
    Frames(2);
    World::Tell(&Component::OnApplicationPause, true);
    heard = 0;
    Frames(100);
    EXPECT_EQ(heard, 0);
    EXPECT_TRUE(SoundManager::IsPlaying(GameWin));
    World::Tell(&Component::OnApplicationPause, false);
    Frames(2);
    EXPECT_GT(heard, 0);
    EXPECT_TRUE(SoundManager::IsPlaying(GameWin));
    Sound::ListenTo({});
}

// What a download has left on the device: a pack with the rain in place of two fanfares.
TEST_F(SoundManagerTest, DownloadedClipsComeFirstAndBuiltInOnesStandIn) {
    // The process id keeps test runs at the same time out of each other's folders.
    const std::string folder = testing::TempDir() + Text("sounds_", getpid()), pack = folder + "/assetBundles";
    Files::SetDataFolder(folder);
    Object::Create("bundles").Add<AssetBundleDownloadManager>();
    std::filesystem::create_directories(pack);
    const float builtIn = manager->GetClipLength(GameWin);
    // The pack is a plain tar whose one member bears the name of a GameWin clip but holds the
    // rain, so that the clip's length tells which of the two is in use.
    const std::string make = "cp assets/sounds/Rain.ogg " + folder + "/GameWin1.ogg && tar cf " + pack +
                             "/Languages_French_1.01.tar -C " + folder + " ./GameWin1.ogg";
    ASSERT_EQ(std::system(make.c_str()), 0);

    ChangeLanguage("French");
    FramesUntil([&] { return manager->GetClipLength(GameWin) != builtIn; });
    // 8 s is the length of the rain. GameLose isn't in the pack and keeps its built-in clip.
    EXPECT_FLOAT_EQ(manager->GetClipLength(GameWin), 8);
    EXPECT_GT(manager->GetClipLength(GameLose), 0);

    // No frame passes between these changes, so an answer for French may still be under way when
    // English is chosen. The loop gives it 100 frames and at least 0.1 s of real time to arrive,
    // and it must not replace the English clips.
    ChangeLanguage("German");
    ChangeLanguage("French");
    ChangeLanguage("English");
    for (int i = 0; i < 100; ++i) {
        Frames(1);
        usleep(1000);
    }
    EXPECT_FLOAT_EQ(manager->GetClipLength(GameWin), builtIn) << "the answer came after the next change";

    const Log::Capture log;
    // A pack that can't be unpacked is named in the log, and the built-in clips stay in use.
    Files::Write(pack + "/Languages_French_1.01.tar", "damaged");
    ChangeLanguage("French");
    EXPECT_TRUE(FramesUntil([&] { return log.Has("Languages_French_1.01"); }));
    EXPECT_FLOAT_EQ(manager->GetClipLength(GameWin), builtIn);
    Files::SetDataFolder({});
}

}  // namespace
