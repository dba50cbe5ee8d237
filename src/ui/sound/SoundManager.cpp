/*
 * Plays each event on its own channel, made when first needed, with volume, pitch and clips from
 * the event's config or the one it refers to. The static calls find the single instance and do
 * nothing without one. Play reaches PlayNow at once or through the PlayLater routine, and PlayNow
 * turns away an event that was already played in this frame. Clips are looked up on demand in
 * clipSources. That list is empty until LoadSounds runs, at the menu's start or on a change of
 * language.
 */
#include "ui/sound/SoundManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/downloads/AssetBundleDownloadManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/sound/Sound.h"
#include "engine/time/Clock.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Localization.h"

REGISTER(SoundManager);

// Cut off at once, a loop clicks.
static constexpr float shortestFade = 0.05f;

void SoundManager::OnBegin() {
    table = ReadSoundTable("assets/sounds/events.json");
    sfxVolume = QXPrefs::GetFloat("sfxVolume", 1);
    musicVolume = QXPrefs::GetFloat("musicVolume", 1);
    NotificationCenter::AddListener({this, &SoundManager::OnMenuStarted}, NotificationType::MenuStarted);
    NotificationCenter::AddListener({this, &SoundManager::OnChangedLanguage}, NotificationType::ChangedLanguage);
}

void SoundManager::OnApplicationPause(bool isPaused) { Sound::SetPaused(isPaused); }

void SoundManager::Play(SoundEvent event, float delay, std::function<void()> onComplete) {
    SoundManager* manager = Find();
    if (!manager) return;
    // Null skips its delay, since there is nothing to wait for but onComplete.
    if (delay == 0 || event == SoundEvent::Null) return manager->PlayAndComplete(event, std::move(onComplete));
    manager->delayedSounds[event] = manager->Start(manager->PlayLater(event, delay, std::move(onComplete)));
}

void SoundManager::PlayWithPitch(SoundEvent event, float pitch) {
    if (SoundManager* manager = Find()) manager->PlayNow(event, pitch);
}

// The range is the full width around the config's own pitch: 0.2 at pitch 1 gives 0.9 to 1.1.
void SoundManager::PlayWithRandomPitch(SoundEvent event, float range) {
    SoundManager* manager = Find();
    if (manager)
        manager->PlayNow(event, manager->SoundingConfigOf(event).pitch + Random::Between(-range / 2, range / 2));
}

void SoundManager::Loop(SoundEvent event, float fadeTime) {
    SoundManager* manager = Find();
    if (!manager || event == SoundEvent::Null) return;
    SoundConfig& config = manager->SoundingConfigOf(event);
    SoundChannel& channel = manager->ChannelOf(event);
    if (config.randomClips.empty() || channel.IsFadingIn()) return;
    channel.SetVolume(manager->VolumeOf(config));
    channel.SetPitch(config.pitch);
    // A channel that still plays, such as one fading out after Stop, is faded back up instead of
    // starting its clip again.
    if (channel.IsPlaying()) return channel.FadeTo(1, shortestFade);
    channel.Play(config.DrawClip(), true, std::max(fadeTime, shortestFade));
}

void SoundManager::Stop(SoundEvent event, float fadeTime) {
    SoundManager* manager = Find();
    if (!manager) return;
    // A delayed play is cancelled first, or it would start after the stop. Its onComplete is
    // dropped with it.
    const auto delayed = manager->delayedSounds.find(event);
    if (delayed != manager->delayedSounds.end()) {
        // The qualified name reaches the Stop for routines, which this class's own static Stop
        // hides.
        manager->Component::Stop(delayed->second);
        manager->delayedSounds.erase(delayed);
    }
    SoundChannel& channel = manager->ChannelOf(event);
    // A clip on the channel marks a loop: Loop hands it over with Play, while PlayNow uses
    // PlayOver.
    const bool isLoop = channel.Clip() != nullptr;
    if (isLoop) fadeTime = std::max(fadeTime, shortestFade);
    if (fadeTime <= 0 || channel.Volume() == 0) return channel.Stop();
    // A fade-out that is already running keeps its own pace; a second Stop doesn't begin it anew.
    if (!channel.IsFadingOut()) channel.FadeTo(0, fadeTime, AfterFade::Stop);
}

bool SoundManager::IsPlaying(SoundEvent event) {
    SoundManager* manager = Find();
    return manager && manager->ChannelOf(event).IsPlaying();
}

void SoundManager::ChangePitch(SoundEvent event, float pitch) {
    if (SoundManager* manager = Find()) manager->ChannelOf(event).SetPitch(pitch);
}

void SoundManager::PlayLetterSound(char letter, int wordLength) {
    SoundManager* manager = Find();
    if (!manager) return;
    const auto step = static_cast<float>(wordLength - 1);
    PlayWithPitch(SoundEvent::LetterSelected, std::pow(2.0f, step / 12));  // a semitone higher each time
    // The name of the previous letter fades out under the new one. For the same letter this is
    // left out, as it would fade the very channel that is about to play.
    if (letter != manager->lastLetterPlayed) Stop(GetSoundEventForLetter(manager->lastLetterPlayed), 0.2f);
    // The name climbs half as fast as the blip: at a length of 13 the blip has pitch 2 and the
    // name about 1.41.
    PlayWithPitch(GetSoundEventForLetter(letter), std::pow(2.0f, step / 24));
    manager->lastLetterPlayed = letter;
}

// Measures the first clip at its normal pitch. Where an event has several clips, the one that is
// drawn may have another length.
float SoundManager::GetClipLength(SoundEvent event) {
    const SoundConfig& config = SoundingConfigOf(event);
    return config.randomClips.empty() ? 0 : config.randomClips.front()->Length();
}

void SoundManager::StopAllSounds() {
    for (const SoundConfig& config : table.soundConfigs) Stop(config.soundEvent);
}

void SoundManager::SetSfxVolume(float volume) {
    sfxVolume = volume;
    QXPrefs::SetFloat("sfxVolume", volume);
    QXPrefs::Save();
    for (const auto& channel : audioSources) {
        if (channel) channel->SetVolume(volume);
    }
}

void SoundManager::SetMusicVolume(float volume) {
    musicVolume = volume;
    QXPrefs::SetFloat("musicVolume", volume);
    QXPrefs::Save();
    if (MusicManager* music = MusicManager::Find()) music->SetMusicVolume(volume);
}

// Follows a reference one step only. The config referred to has to have clips of its own, since
// LoadClips looks for none where that one is a reference too.
SoundConfig& SoundManager::SoundingConfigOf(SoundEvent event) {
    const SoundConfig& own = ConfigOf(event);
    SoundConfig& config = ConfigOf(own.isReference ? own.reference : event);
    LoadClips(config);
    return config;
}

SoundChannel& SoundManager::ChannelOf(SoundEvent event) {
    auto& channel = audioSources[static_cast<std::size_t>(event)];
    if (!channel) channel = std::make_unique<SoundChannel>();
    return *channel;
}

float SoundManager::VolumeOf(const SoundConfig& config) const {
    return config.volume * sfxVolume * table.categoryVolume[static_cast<std::size_t>(config.soundCategory)];
}

float SoundManager::PlayNow(SoundEvent event, std::optional<float> pitch) {
    if (event == SoundEvent::Null) return 0;
    SoundConfig& own = ConfigOf(event);
    const auto frame = static_cast<double>(Clock::Frame());
    // The frame is kept in the event's own config, not in the one referred to, so an event and its
    // reference can both sound in one frame.
    if (own.lastTimePlayed != 0 && own.lastTimePlayed == frame) return 0;
    own.lastTimePlayed = frame;
    SoundConfig& config = SoundingConfigOf(event);
    const ClipRef clip = config.DrawClip();
    if (!clip) return 0;
    SoundChannel& channel = ChannelOf(event);
    channel.SetPitch(pitch.value_or(config.pitch));
    channel.SetVolume(VolumeOf(config));
    channel.PlayOver(clip);
    // A higher pitch ends sooner: a clip of 3 seconds at pitch 1.5 takes 2.
    return clip->Length() / channel.Pitch();
}

void SoundManager::PlayAndComplete(SoundEvent event, std::function<void()> onComplete) {
    const float length = PlayNow(event);
    if (onComplete) Start(CompleteAfter(length, std::move(onComplete)));
}

Routine SoundManager::PlayLater(SoundEvent event, float delay, std::function<void()> onComplete) {
    co_await RealSeconds(delay);
    // The entry goes before the sound starts: from here on Stop has a channel to silence and no
    // waiting routine to cancel.
    delayedSounds.erase(event);
    PlayAndComplete(event, std::move(onComplete));
}

// Needs a callable onComplete, which PlayAndComplete checks; calling an empty std::function
// throws.
Routine SoundManager::CompleteAfter(float seconds, std::function<void()> onComplete) {
    co_await Seconds(seconds);
    onComplete();
}

void SoundManager::OnMenuStarted() {
    // Listens once only, so that a later return to the menu doesn't load the sounds again.
    NotificationCenter::RemoveListener({this, &SoundManager::OnMenuStarted}, NotificationType::MenuStarted);
    LoadSounds();
}

void SoundManager::OnChangedLanguage() {
    // Unloading clears hasLookedForClips; without that LoadClips would not ask the new language's
    // sources.
    UnloadClips();
    LoadSounds();
}

// Those of a downloaded language come first; until they are read, and where they can't be, the built-in ones play.
void SoundManager::LoadSounds() {
    loadedLanguage = Localization::Language();
    clipSources = {BuiltInClips(loadedLanguage)};
    const std::string bundleId = LanguageBundleId(loadedLanguage);
    AssetBundleDownloadManager* downloads = AssetBundleDownloadManager::Find();
    // A bundle that isn't cached is not asked for, and the built-in clips stay the only source.
    if (!downloads || !downloads->IsCached(bundleId)) return;
    downloads->DownloadAssetBundle(
        bundleId, {},
        [this, language = loadedLanguage](const AssetBundleRef& bundle) {
            // The language may have changed while the bundle was being read; its clips must not
            // replace those of the newer one.
            if (loadedLanguage != language) return;
            // Events that found built-in clips in the meantime have to look again, now in the
            // bundle first.
            UnloadClips();
            clipSources = {ClipsOf(bundle), BuiltInClips(language)};
        },
        [bundleId] { Log::Error("The sounds of ", bundleId, " can't be loaded; the built-in ones play"); });
}

void SoundManager::LoadClips(SoundConfig& config) {
    // Without sources the flag below stays unset, so an event asked for before the menu gets its
    // clips later.
    if (config.hasLookedForClips || clipSources.empty() || !config.CanHaveClips()) return;
    // Set even when nothing is found, so that a missing clip isn't searched for at each play.
    config.hasLookedForClips = true;
    for (const ClipSource& source : clipSources) {
        config.randomClips = FindClips(std::string(NameOf(config.soundEvent)), source);
        if (!config.randomClips.empty()) return;
    }
}

// What sounds at the moment keeps its clips.
void SoundManager::UnloadClips() {
    for (SoundConfig& config : table.soundConfigs) {
        const auto& channel = audioSources[static_cast<std::size_t>(config.soundEvent)];
        if (channel && channel->IsPlaying()) continue;
        config.randomClips.clear();
        config.hasLookedForClips = false;
    }
}
