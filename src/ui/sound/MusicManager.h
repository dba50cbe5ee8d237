// Plays the background music: the menu's theme, the stories', and a playlist while a level runs. Each change fades
// from one channel to the other; fades and the playlist go on while the game is paused.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "core/utils/ShuffleBag.h"
#include "engine/sound/SoundChannel.h"

class MusicManager : public SingleInstance<MusicManager> {
  public:
    // Names of files in assets/music.
    std::string menuTheme = "MenuTheme";
    std::string storyBoardTheme = "StoryTheme";
    std::vector<std::string> gameTracks = {"SunnyShore", "MarketOfLetters", "PalmGarden", "SailingOut"};
    // Names of MP3 files on the content network. They join the playlist one by one and are kept on the device.
    std::vector<std::string> downloadableTracks = {"LanternTide"};
    float menuMusicVolume = 0.5f;
    float inGameMusicVolume = 0.3f;
    float storyBoardMusicVolume = 0.3f;

    // Where it plays already it goes on, as loud as asked for. -1: menuMusicVolume
    void PlayMenuMusic(float fadeTime, float volume = -1);
    void PlayStoryBoardMusic();
    void PlayGameMusic();  // the next of the playlist
    void StopMusic();
    bool IsAlreadyPlayingMenuMusic() const;

    // To a share of its own volume, which the playlist's next track keeps.
    void FadeCurrentSourceToVolume(float level, float seconds);
    void FadeOutCurrentSource(float seconds) { FadeCurrentSourceToVolume(0, seconds); }
    void FadeInCurrentSource(float seconds) { FadeCurrentSourceToVolume(1, seconds); }

    // The player's setting, told by SoundManager, which keeps it.
    void SetMusicVolume(float volume);

    void AddGameMusic(std::string file);  // begins the playlist again
    int numOfDownloadableTracks() const { return static_cast<int>(downloadableTracks.size()); }

    void OnStart() override;
    static void Describe(Class<MusicManager>& c);

  private:
    struct Source {
        SoundChannel channel;
        float trackVolume = 0;
        float level = 1;  // share of it that was asked for last
    };
    Source& Current() { return sources[currentSourceIndex]; }

    void FillPlaylist();
    void FadeTo(const ClipRef& clip, float trackVolume, float seconds, bool loop);
    std::string ChooseGameMusic();
    Routine PlayNextAfter(float seconds);
    Routine FetchTracks();
    Routine FetchTrack(std::string name);

    std::array<Source, 2> sources;
    std::size_t currentSourceIndex = 0;
    std::vector<std::string> gameMusic;           // files, each read when it plays
    ShuffleBag<std::string> gameMusicShuffleBag;  // empty until the first track has played
    std::string lastGameMusic;
    RoutineId nextTrack;
};
