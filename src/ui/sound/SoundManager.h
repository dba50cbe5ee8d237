// Plays the game's sound effects by name, each on a channel of its own, at the player's volume.
//
//     SoundManager::Play(SoundEvent::WordMatched);
//     SoundManager::Loop(SoundEvent::Rain, 0.5f);
//     SoundManager::Stop(SoundEvent::Rain, 0.5f);
//
// An event sounds once in a frame at most. Before the main menu nothing sounds. A loop never begins or ends at once.
// Fades and delays run on real time; completions come in game time.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "core/SingleInstance.h"
#include "engine/sound/SoundChannel.h"
#include "ui/sound/ClipFiles.h"
#include "ui/sound/SoundConfig.h"

class SoundManager : public SingleInstance<SoundManager> {
  public:
    // onComplete comes when the clip has ended, or in the next frame where nothing sounds.
    static void Play(SoundEvent event, float delay = 0, std::function<void()> onComplete = {});
    static void PlayWithPitch(SoundEvent event, float pitch);
    static void PlayWithRandomPitch(SoundEvent event, float range);
    static void Loop(SoundEvent event, float fadeTime = 0);
    static void Stop(SoundEvent event, float fadeTime = 0);  // also what is still delayed
    static bool IsPlaying(SoundEvent event);
    static void ChangePitch(SoundEvent event, float pitch);

    // The letter that has just made a word of that length: a rising blip, and the letter's name.
    static void PlayLetterSound(char letter, int wordLength);

    float GetClipLength(SoundEvent event);
    void StopAllSounds();

    // The player's settings, 0 to 1.
    float SfxVolume() const { return sfxVolume; }
    void SetSfxVolume(float volume);
    float MusicVolume() const { return musicVolume; }
    void SetMusicVolume(float volume);

    void LoadSounds();  // of the current language, from what is on the device by now

    void OnBegin() override;
    void OnApplicationPause(bool isPaused) override;
    void OnLowMemory() override { UnloadClips(); }  // each comes back when it plays

  private:
    void OnMenuStarted();
    void OnChangedLanguage();
    void LoadClips(SoundConfig& config);
    void UnloadClips();

    SoundConfig& ConfigOf(SoundEvent event) { return table.soundConfigs[static_cast<std::size_t>(event)]; }
    // With its clips; for a reference the other event's.
    SoundConfig& SoundingConfigOf(SoundEvent event);
    SoundChannel& ChannelOf(SoundEvent event);
    float VolumeOf(const SoundConfig& config) const;

    // Seconds that it will sound; 0 where it doesn't.
    float PlayNow(SoundEvent event, std::optional<float> pitch = {});
    Routine PlayLater(SoundEvent event, float delay, std::function<void()> onComplete);
    Routine CompleteAfter(float seconds, std::function<void()> onComplete);
    void PlayAndComplete(SoundEvent event, std::function<void()> onComplete);

    SoundTable table;
    std::array<std::unique_ptr<SoundChannel>, soundEventCount> audioSources;
    std::unordered_map<SoundEvent, RoutineId> delayedSounds;
    std::string loadedLanguage;
    // Asked in turn when an event sounds for the first time: the language's download, and the built-in clips.
    std::vector<ClipSource> clipSources;
    char lastLetterPlayed = 'a';
    float sfxVolume = 1;
    float musicVolume = 1;
};
