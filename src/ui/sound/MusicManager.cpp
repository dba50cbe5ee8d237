/*
 * Plays music on two sources that take turns: FadeTo fades the current one out while the other
 * starts. Loudness has two parts, the channel's volume (trackVolume times the player's music
 * volume) and a fade level on top of it. Game tracks don't loop; PlayGameMusic starts a timer that
 * calls it again when the clip has run its length, and PlayMenuMusic stops that timer. Meanwhile
 * FetchTracks downloads more tracks and adds them to the same playlist.
 */
#include "ui/sound/MusicManager.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/CacheUtils.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "ui/sound/SoundManager.h"

REGISTER(MusicManager);

namespace {

float MusicVolume() {
    const SoundManager* sounds = SoundManager::Find();
    // Full volume while there is no SoundManager.
    return sounds ? sounds->MusicVolume() : 1;
}

std::string FileOf(const std::string& track) { return Text("assets/music/", track, ".ogg"); }

}  // namespace

void MusicManager::OnStart() {
    FillPlaylist();
    NotificationCenter::AddListener({this, &MusicManager::PlayGameMusic}, NotificationType::GameStart);
    Start(FetchTracks());
}

// The order stays, but each start of the game begins it with another track.
void MusicManager::FillPlaylist() {
    constexpr const char* firstTrackKey = "FirstGameTrack";
    const std::size_t count = gameTracks.size();
    if (count == 0) return;
    // With four tracks and 3 stored, the order is 3, 0, 1, 2 and the next start begins with 0. The
    // remainder also brings a stored number back into range when the list has become shorter.
    const std::size_t first = static_cast<std::size_t>(QXPrefs::GetInt(firstTrackKey)) % count;
    QXPrefs::SetInt(firstTrackKey, static_cast<int>((first + 1) % count));
    for (std::size_t i = 0; i < count; ++i) AddGameMusic(FileOf(gameTracks[(first + i) % count]));
}

void MusicManager::PlayMenuMusic(float fadeTime, float volume) {
    Stop(nextTrack);
    // A volume of -1 stands for the one set for the menu.
    if (volume == -1) volume = menuMusicVolume;
    if (!IsAlreadyPlayingMenuMusic()) {
        return FadeTo(SoundClip::FromFile(FileOf(menuTheme)), volume, fadeTime, true);
    }
    // Playing at a track volume of 0.5 and asked for 0.25, it fades to level 0.5.
    FadeCurrentSourceToVolume(volume / Current().trackVolume, fadeTime);
    NotificationCenter::Post(NotificationType::StartedMusic, &std::as_const(Current().channel));  // who dances to it
}

void MusicManager::PlayStoryBoardMusic() {
    FadeTo(SoundClip::FromFile(FileOf(storyBoardTheme)), storyBoardMusicVolume, 1, true);
}

void MusicManager::PlayGameMusic() {
    lastGameMusic = ChooseGameMusic();
    const ClipRef clip = lastGameMusic.empty() ? nullptr : SoundClip::FromFile(lastGameMusic);
    // With no track, or one that can't be loaded, what is playing stays.
    if (!clip) return;
    FadeTo(clip, inGameMusicVolume, 1, false);
    Stop(nextTrack);
    nextTrack = Start(PlayNextAfter(clip->Length()));
}

void MusicManager::StopMusic() { Current().channel.FadeTo(0, 0.05f, AfterFade::Stop); }

bool MusicManager::IsAlreadyPlayingMenuMusic() const {
    const SoundChannel& channel = sources[currentSourceIndex].channel;
    // The clip is looked at after IsPlaying, as a silent channel may have none. A theme that is
    // fading out doesn't count, so it starts anew on the other source.
    return channel.IsPlaying() && !channel.IsFadingOut() && channel.Clip()->Name() == FileOf(menuTheme);
}

// Also while the player has music off: switched on, it is as loud as it would be.
void MusicManager::FadeCurrentSourceToVolume(float level, float seconds) {
    Current().level = level;
    Current().channel.FadeTo(level, seconds);
}

void MusicManager::SetMusicVolume(float volume) {
    for (Source& source : sources) source.channel.SetVolume(source.trackVolume * volume);
}

void MusicManager::AddGameMusic(std::string file) {
    gameMusic.push_back(std::move(file));
    // An empty bag is refilled at the next choice, which brings the new file in and begins again
    // with the front of the list.
    gameMusicShuffleBag = ShuffleBag<std::string>();
}

void MusicManager::FadeTo(const ClipRef& clip, float trackVolume, float seconds, bool loop) {
    Current().channel.FadeTo(0, seconds, AfterFade::Stop);
    currentSourceIndex = 1 - currentSourceIndex;
    Source& source = Current();
    source.trackVolume = trackVolume;
    source.level = 1;
    // This source may still be fading out from the change before.
    source.channel.Stop();
    source.channel.SetVolume(trackVolume * MusicVolume());
    source.channel.Play(clip, loop, seconds);
    NotificationCenter::Post(NotificationType::StartedMusic, &std::as_const(source.channel));
}

// The playlist's first track comes first; from then on they come in chance order, none twice in a row.
std::string MusicManager::ChooseGameMusic() {
    if (gameMusic.empty()) return {};
    if (gameMusicShuffleBag.IsEmpty()) {
        for (const std::string& file : gameMusic) gameMusicShuffleBag.Add(file);
        return gameMusic.front();
    }
    std::string file = gameMusicShuffleBag.Next();
    // Ten more draws at most, so that an unlucky run can't go on without end.
    for (int draw = 0; draw < 10 && file == lastGameMusic && gameMusic.size() > 1; ++draw) {
        file = gameMusicShuffleBag.Next();
    }
    return file;
}

Routine MusicManager::PlayNextAfter(float seconds) {
    co_await RealSeconds(seconds);
    // Read first, since FadeTo sets the new source's level to 1. Music lowered to 0.3 goes back to
    // 0.3 on the next track.
    const float level = Current().level;
    PlayGameMusic();
    if (level != 1) FadeCurrentSourceToVolume(level, 1);
}

Routine MusicManager::FetchTracks() {
    ShuffleBag<std::string> names;
    for (const std::string& name : downloadableTracks) names.Add(name);
    // One download at a time, in chance order.
    for (int left = names.Size(); left > 0; --left) co_await FetchTrack(names.Next());
}

// The name is taken by value, because a reference could dangle while the coroutine is suspended.
Routine MusicManager::FetchTrack(std::string name) {
    const std::string folder = Files::DataFolder() + "/musicCache";
    const std::string file = name + ".mp3";
    const std::string path = Text(folder, "/", file);
    if (!Files::Exists(path)) {
        const std::string url = Servers::Url(Servers::contentNetwork, Text("AssetBundles/Music/", file));
        if (url.empty()) co_return;
        const HttpTransfer transfer({.url = url, .totalSeconds = 600, .largestBody = HttpSize::data});
        co_await Until([&] { return transfer.IsDone(); });
        if (!transfer.Reply().IsGood()) co_return;
        bool isStored = false;
        // The result is ignored here; whether the file is good shows when it is loaded below.
        CacheUtils::CacheToDisk(*this, transfer.Reply().body, folder, file, [&](bool) { isStored = true; });
        co_await Until([&] { return isStored; });
    }
    if (SoundClip::FromFile(path)) {
        AddGameMusic(path);
    } else {
        Files::Delete(path);  // the next run asks for it again
    }
}

void MusicManager::Describe(Class<MusicManager>& c) {
    c.Field("menuTheme", &MusicManager::menuTheme);
    c.Field("storyBoardTheme", &MusicManager::storyBoardTheme);
    c.Field("gameTracks", &MusicManager::gameTracks);
    c.Field("downloadableTracks", &MusicManager::downloadableTracks);
    c.Field("menuMusicVolume", &MusicManager::menuMusicVolume);
    c.Field("inGameMusicVolume", &MusicManager::inGameMusicVolume);
    c.Field("storyBoardMusicVolume", &MusicManager::storyBoardMusicVolume);
}
