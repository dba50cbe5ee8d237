/*
 * Checks which music plays and how loud, through changes of scene, fades, pauses and downloads.
 * The managers run in a hand-driven world of 0.1 s a frame, and the fixtures learn of each piece
 * from the StartedMusic notification, which carries its channel. Volumes are compared as heard,
 * after fades and the player's own setting. The download tests serve tracks from a local server
 * into a temporary folder.
 */
#include "ui/sound/MusicManager.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/sound/Sound.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "tests/core/DrivenWorld.h"
#include "tools/devserver/DevServer.h"
#include "ui/sound/SoundManager.h"

namespace {

class MusicManagerTest : public DrivenWorld {
  protected:
    // The listener is there before the managers, so no start is missed. The tracks are replaced
    // before the first frame runs.
    MusicManagerTest() {
        QXPrefs::DeleteAll();
        NotificationCenter::AddListener({this, &MusicManagerTest::OnStartedMusic}, NotificationType::StartedMusic);
        sounds = &Object::Create("sounds").Add<SoundManager>();
        music = &Object::Create("music").Add<MusicManager>();
        // Short pieces, so that tests needn't decode minutes.
        music->menuTheme = "../sounds/Rain";
        music->storyBoardTheme = "../sounds/MapZoomedInAmbience";
        music->gameTracks = {"../sounds/GameWin", "../sounds/GameLose"};
        music->downloadableTracks = {};
        Frames(1);
    }
    ~MusicManagerTest() override { NotificationCenter::RemoveReceiver(this); }

    // Called for each start, also when the same channel goes on with the same piece. Then previous
    // and current are the same channel.
    void OnStartedMusic(const Notification& note) {
        previous = current;
        current = note.Get<const SoundChannel*>();
        played.push_back(current->Clip()->Name());
    }
    // As the player hears it.
    static float VolumeOf(const SoundChannel* channel) {
        // A stopped channel may still have a volume, but nobody hears it.
        return channel->IsPlaying() ? channel->Volume() * channel->Level() : 0;
    }

    SoundManager* sounds;
    MusicManager* music;
    const SoundChannel* current = nullptr;
    const SoundChannel* previous = nullptr;
    std::vector<std::string> played;
};

TEST_F(MusicManagerTest, ChangesFadeFromOneChannelToTheOther) {
    NotificationCenter::Post(NotificationType::GameStart);
    Frames(11);
    // Game music plays at 0.3, menu music at 0.5.
    EXPECT_NEAR(VolumeOf(current), 0.3f, 0.01f);
    music->PlayMenuMusic(1);
    EXPECT_TRUE(music->IsAlreadyPlayingMenuMusic());
    Frames(5);
    // Halfway through a change of one second, the menu has reached half of 0.5 and the game has
    // fallen to half of 0.3.
    EXPECT_NEAR(VolumeOf(current), 0.25f, 0.03f);
    EXPECT_NEAR(VolumeOf(previous), 0.15f, 0.03f);
    Frames(6);
    EXPECT_NEAR(VolumeOf(current), 0.5f, 0.01f);
    EXPECT_FALSE(previous->IsPlaying());
    // Six more seconds give a playlist that still ran time to start another track, which would be
    // a third entry.
    Frames(60);
    EXPECT_EQ(played.size(), 2u) << "the menu ends the playlist";
}

TEST_F(MusicManagerTest, ThePlaylistGoesOnWhilePausedAndRepeatsNoTrack) {
    // With the scale at 0 the game's time stands still, so the playlist has to go by time that
    // isn't scaled.
    Clock::HoldScale("pause", 0);
    music->PlayGameMusic();
    Frames(200);
    Clock::ReleaseScale("pause");
    ASSERT_GT(played.size(), 4u);
    EXPECT_TRUE(played.front().ends_with("GameWin.ogg"));
    for (std::size_t i = 1; i < played.size(); ++i) EXPECT_NE(played[i], played[i - 1]);
}

TEST_F(MusicManagerTest, TheMenusThemeGoesOnFromScreenToScreen) {
    // The first value is the length of the fade in seconds, the second the volume. The theme
    // starts softly here, so that the next call has something to raise.
    music->PlayMenuMusic(0, 0.2f);
    Frames(10);
    const SoundChannel* theme = current;
    const int position = theme->Position();
    music->PlayMenuMusic(1);
    EXPECT_EQ(played.size(), 2u) << "whoever dances to it is told";
    EXPECT_EQ(current, theme);
    // A theme that began again would have fallen back behind the position noted before.
    EXPECT_GE(theme->Position(), position);
    Frames(11);
    EXPECT_NEAR(VolumeOf(theme), 0.5f, 0.01f);

    music->StopMusic();
    Frames(1);
    music->PlayMenuMusic(0);
    EXPECT_NE(current, theme) << "after silence it begins";
}

TEST_F(MusicManagerTest, EachStartBeginsThePlaylistWithAnotherTrack) {
    music->PlayGameMusic();
    // The place in the playlist must outlast the manager: the next one is given the same tracks
    // and goes on with the second.
    music->Host().DestroyNow();
    Frames(1);
    auto& next = Object::Create("music").Add<MusicManager>();
    next.gameTracks = {"../sounds/GameWin", "../sounds/GameLose"};
    next.downloadableTracks = {};
    Frames(1);
    next.PlayGameMusic();
    ASSERT_EQ(played.size(), 2u);
    EXPECT_TRUE(played.back().ends_with("GameLose.ogg"));
}

TEST_F(MusicManagerTest, WhatWasTurnedDownStaysSoftInTheNextTrack) {
    music->PlayGameMusic();
    music->FadeCurrentSourceToVolume(0.5f, 0);
    while (played.size() < 2) Frames(1);
    Frames(11);
    // Half of the game's 0.3. The lowered volume belongs to the music as a whole and not to the
    // channel that was playing.
    EXPECT_NEAR(VolumeOf(current), 0.15f, 0.01f);
    music->FadeInCurrentSource(0.2f);
    Frames(3);
    EXPECT_NEAR(VolumeOf(current), 0.3f, 0.01f);
}

TEST_F(MusicManagerTest, AFadeDuringAChangeLeavesOnePieceOfMusic) {
    music->PlayStoryBoardMusic();
    Frames(11);
    // The change takes a second and the fade comes after 0.3 s, while both channels sound. The old
    // one must still run out, or it would play on beneath the new.
    music->PlayMenuMusic(1);
    Frames(3);
    music->FadeOutCurrentSource(1);
    Frames(11);
    EXPECT_FALSE(previous->IsPlaying());
    EXPECT_EQ(VolumeOf(current), 0);
    music->FadeInCurrentSource(1);
    Frames(11);
    EXPECT_NEAR(VolumeOf(current), 0.5f, 0.01f);
}

TEST_F(MusicManagerTest, FollowsThePlayersVolume) {
    music->PlayMenuMusic(0);
    sounds->SetMusicVolume(0);
    EXPECT_EQ(VolumeOf(current), 0);
    music->FadeInCurrentSource(1);
    // Fading in raises the music's own volume, but the player's zero still silences it.
    EXPECT_EQ(VolumeOf(current), 0);
    sounds->SetMusicVolume(0.5f);
    // The menu's 0.5 times the player's 0.5.
    EXPECT_FLOAT_EQ(VolumeOf(current), 0.25f);
    sounds->SetMusicVolume(0);
    music->FadeCurrentSourceToVolume(0.4f, 0);
    sounds->SetMusicVolume(0.5f);
    // 0.5 for the menu, times 0.4 from the fade, times 0.5 from the player. The fade must take
    // effect even while nothing can be heard.
    EXPECT_FLOAT_EQ(VolumeOf(current), 0.1f) << "what faded unheard";
    EXPECT_EQ(QXPrefs::GetFloat("musicVolume"), 0.5f);
}

TEST_F(MusicManagerTest, AnArrivingTrackBeginsThePlaylistAgainAndAnEmptyOneIsSilent) {
    music->PlayGameMusic();
    music->AddGameMusic("assets/sounds/Rain.ogg");
    music->PlayGameMusic();
    EXPECT_EQ(played.front(), played.back());

    MusicManager& silent = Object::CreateInactive("silent").Add<MusicManager>();
    silent.PlayGameMusic();
    // Two starts in all: the second came from the playlist beginning again, and the silent manager
    // added none. With a single start, the comparison of first and last above would say nothing.
    EXPECT_EQ(played.size(), 2u);
}

// A content network, and a data folder of its own.
class MusicDownloadTest : public DrivenWorld {
  protected:
    // Folder, server and plain HTTP have to be set before a test adds its MusicManager, which then
    // looks for tracks there.
    MusicDownloadTest() {
        Files::SetDataFolder(folder + "/data");
        Servers::Set(Servers::contentNetwork, server.Url());
        Http::AllowPlainHttp(true);
        NotificationCenter::AddListener({this, &MusicDownloadTest::OnStartedMusic}, NotificationType::StartedMusic);
    }
    // The settings are shared by the process, so the former data folder and the usual servers are
    // put back.
    ~MusicDownloadTest() override {
        NotificationCenter::RemoveReceiver(this);
        std::filesystem::remove_all(folder);
        Files::SetDataFolder(formerFolder);
        Servers::Reload();
    }
    void OnStartedMusic(const Notification& note) { playing = note.Get<const SoundChannel*>()->Clip()->Name(); }

    void Offer(const std::string& track, const std::string& bytes) {
        // The reply keeps its own copy of the bytes, since requests come long after this call has
        // returned.
        server.Add(Text("/AssetBundles/Music/", track, ".mp3"),
                   [bytes](const DevRequest&) { return DevReply{.body = bytes}; });
    }

    // The process number keeps test runs at the same time out of each other's folders.
    const std::string folder = std::filesystem::temp_directory_path() / Text("music_test_", getpid());
    // Read while the members are set up, before the constructor's body changes the data folder.
    const std::string formerFolder = Files::DataFolder();
    DevServer server;
    std::string playing;
};

TEST_F(MusicDownloadTest, TracksArriveOneByOneAndGoodOnesAreKept) {
    const Log::Capture log;
    Offer("Good", *Files::Read("assets/sounds/GameWin.ogg"));  // the content tells its kind, not the name
    Offer("Damaged", "not a sound");
    auto& music = Object::Create("music").Add<MusicManager>();
    // Without tracks of its own the manager stays silent until a download has arrived, so the
    // first piece heard must be a downloaded one.
    music.gameTracks = {};
    // The good track comes last, so it is reached only if a missing and a damaged one don't stop
    // the rest.
    music.downloadableTracks = {"Missing", "Damaged", "Good"};
    const std::string kept = folder + "/data/musicCache/Good.mp3";
    // Each round asks for music again, as an empty playlist starts nothing. The limit of 3000
    // rounds, at least a millisecond each, ends the wait if no track comes.
    for (int i = 0; i < 3000 && playing.empty(); ++i) {
        RunFrame(0.01);
        usleep(1000);  // replies come in real time
        music.PlayGameMusic();
    }
    EXPECT_EQ(playing, kept);
    Frames(5);
    EXPECT_TRUE(Files::Exists(kept));
    EXPECT_FALSE(Files::Exists(folder + "/data/musicCache/Damaged.mp3"));
}

}  // namespace
