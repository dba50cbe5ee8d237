#include "ui/sound/MusicManager.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/CacheUtils.h"
#include "core/net/Servers.h"
#include "engine/base/Text.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "ui/sound/SoundManager.h"

static const Registered<MusicManager> registered("MusicManager");

namespace {

float MusicVolume() {
    const SoundManager* sounds = SoundManager::Find();
    return sounds ? sounds->MusicVolume() : 1;
}

std::string FileOf(const std::string& track) { return Text("assets/music/", track, ".ogg"); }

}  // namespace

void MusicManager::OnStart() {
    for (const std::string& name : gameTracks) AddGameMusic(FileOf(name));
    NotificationCenter::AddListener({this, &MusicManager::PlayGameMusic}, NotificationType::GameStart);
    Start(FetchTracks());
}

void MusicManager::PlayMenuMusic(float fadeTime, float volume) {
    Stop(nextTrack);
    FadeTo(SoundClip::FromFile(FileOf(menuTheme)), volume == -1 ? menuMusicVolume : volume, fadeTime, true);
}

void MusicManager::PlayStoryBoardMusic() {
    FadeTo(SoundClip::FromFile(FileOf(storyBoardTheme)), storyBoardMusicVolume, 1, true);
}

void MusicManager::PlayGameMusic() {
    lastGameMusic = ChooseGameMusic();
    const ClipRef clip = lastGameMusic.empty() ? nullptr : SoundClip::FromFile(lastGameMusic);
    if (!clip) return;
    FadeTo(clip, inGameMusicVolume, 1, false);
    Stop(nextTrack);
    nextTrack = Start(PlayNextAfter(clip->Length()));
}

void MusicManager::StopMusic() { Current().channel.Stop(); }

bool MusicManager::IsAlreadyPlayingMenuMusic() const {
    const ClipRef clip = sources[currentSourceIndex].channel.Clip();
    return clip && clip->Name() == FileOf(menuTheme);
}

// Also while the player has music off: switched on, it is as loud as it would be.
void MusicManager::FadeCurrentSourceToVolume(float level, float seconds) { Current().channel.FadeTo(level, seconds); }

void MusicManager::SetMusicVolume(float volume) {
    for (Source& source : sources) source.channel.SetVolume(source.trackVolume * volume);
}

void MusicManager::AddGameMusic(std::string file) {
    gameMusic.push_back(std::move(file));
    gameMusicShuffleBag = ShuffleBag<std::string>();
}

void MusicManager::FadeTo(const ClipRef& clip, float trackVolume, float seconds, bool loop) {
    Current().channel.FadeTo(0, seconds, AfterFade::Stop);
    currentSourceIndex = 1 - currentSourceIndex;
    Source& source = Current();
    source.trackVolume = trackVolume;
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
    for (int draw = 0; draw < 10 && file == lastGameMusic && gameMusic.size() > 1; ++draw) {
        file = gameMusicShuffleBag.Next();
    }
    return file;
}

Routine MusicManager::PlayNextAfter(float seconds) {
    co_await RealSeconds(seconds);
    PlayGameMusic();
}

Routine MusicManager::FetchTracks() {
    ShuffleBag<std::string> names;
    for (const std::string& name : downloadableTracks) names.Add(name);
    for (int left = names.Size(); left > 0; --left) co_await FetchTrack(names.Next());
}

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
