/*
 * Keeps a fixed set of the device's sources and lends them to channels. A voice is free while its
 * `channel` is null: Start ties it to a channel and a clip, End frees it. In between, a short clip
 * plays from one buffer once it is decoded, and a long one through a SoundStream. Sound goes over
 * the voices in each frame to start, fade, refill and take back.
 */
#include "engine/sound/Voices.h"

#include <algorithm>

#include "engine/sound/Sound.h"

namespace Voices {

std::array<Voice, count>& All() {
    static std::array<Voice, count> voices;
    return voices;
}

void Open() {
    for (Voice& voice : All()) {
        alGenSources(1, &voice.source);
        // Places the sources relative to the listener, so that its position doesn't change how
        // they sound.
        alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
    }
}

void Close() {
    for (Voice& voice : All()) {
        // Ends before the source is deleted, since a stream still stops and empties it.
        voice.End();
        alDeleteSources(1, &voice.source);
        voice = {};
    }
}

void MoveFades(float seconds) {
    for (Voice& voice : All()) {
        // An ended voice may still have a fade set, but no channel whose volume could be applied.
        if (voice.channel) voice.MoveFade(seconds);
    }
}

void BeginDecoded() {
    for (Voice& voice : All()) {
        if (voice.isWaiting) voice.BeginWhenDecoded();
    }
}

void RefillStreams() {
    for (const Voice& voice : All()) {
        if (voice.stream) voice.stream->Refill();
    }
}

void TakeBackEnded() {
    for (Voice& voice : All()) {
        if (voice.channel && voice.HasEnded()) voice.End();
    }
}

Voice* Borrow() {
    Voice* oldest = nullptr;
    // Below 0, so that a one-shot that has only just begun can be chosen too.
    float longest = -1;
    for (Voice& voice : All()) {
        if (!voice.channel) return &voice;
        float played = 0;
        alGetSourcef(voice.source, AL_SEC_OFFSET, &played);
        // Only one-shots give way; a channel's own clip is never cut off for another sound.
        if (voice.isOver && played > longest) {
            oldest = &voice;
            longest = played;
        }
    }
    if (oldest) oldest->End();
    return oldest;
}

}  // namespace Voices

void Voice::Start(const SoundChannel& owner, const ClipRef& newClip, Way way) {
    channel = &owner;
    clip = newClip;
    isOver = way.over;
    level = way.fadeIn > 0 ? 0.0f : 1.0f;
    // Also sets the gain and clears a fade left from the last use, so it needs `channel` and
    // `level` set first. A `fadeIn` of 2 gives 0.5 per second.
    FadeTo(1, way.fadeIn, AfterFade::GoOn);
    alSourcef(source, AL_PITCH, owner.Pitch());
    // A stream loops by itself; a looping source would repeat its queued pieces instead.
    alSourcei(source, AL_LOOPING, way.loop && !clip->IsStreamed());
    if (clip->IsStreamed()) {
        stream = std::make_unique<SoundStream>(clip, source, way.loop);
        return;
    }
    BeginWhenDecoded();
}

void Voice::BeginWhenDecoded() {
    // The first call starts the decoding; while it runs, BeginDecoded asks again in each frame.
    isWaiting = !clip->IsDecoded();
    if (isWaiting) return;
    alSourcei(source, AL_BUFFER, static_cast<ALint>(clip->Buffer()));
    alSourcePlay(source);
}

void Voice::End() {
    // The stream goes first, as its destructor still works on the source. The source then lets go
    // of the buffer before `clip` is dropped, which may delete that buffer.
    stream = nullptr;
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    isWaiting = false;
    channel = nullptr;
    clip = nullptr;
}

void Voice::ApplyVolume() const { alSourcef(source, AL_GAIN, channel->Volume() * level); }

bool Voice::HasEnded() const {
    // The source doesn't play yet and may still be stopped from its last use, which would look
    // like an end.
    if (isWaiting) return false;
    if (stream) return stream->HasEnded();
    ALint state = AL_STOPPED;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED;
}

int Voice::Position() const {
    if (stream) return stream->Position();
    ALint sample = 0;
    alGetSourcei(source, AL_SAMPLE_OFFSET, &sample);
    return sample;
}

void Voice::SetPosition(int sample) const {
    // The last sample is the furthest place, so that a position past the end stays inside the
    // clip.
    sample = std::clamp(sample, 0, clip->Samples() - 1);
    if (stream) return stream->SetPosition(sample);
    alSourcei(source, AL_SAMPLE_OFFSET, sample);
}

void Voice::FadeTo(float newLevel, float seconds, AfterFade after) {
    levelAtEnd = newLevel;
    afterFade = after;
    // From 1 to 0 in 0.5 seconds gives -2 per second. No time, or a level already reached, gives 0
    // and finishes at once, with AfterFade::Stop too.
    levelPerSecond = seconds > 0 ? (newLevel - level) / seconds : 0;
    if (levelPerSecond == 0) return FinishFade();
    ApplyVolume();
}

void Voice::MoveFade(float seconds) {
    if (levelPerSecond == 0) return;
    level += levelPerSecond * seconds;
    // A step may go past the goal, so the direction decides the test, and FinishFade sets the
    // exact level.
    const bool isThere = levelPerSecond > 0 ? level >= levelAtEnd : level <= levelAtEnd;
    if (isThere) return FinishFade();
    ApplyVolume();
}

void Voice::FinishFade() {
    level = levelAtEnd;
    levelPerSecond = 0;
    // Must return here: End clears `channel`, which ApplyVolume reads.
    if (afterFade == AfterFade::Stop) return End();
    ApplyVolume();
}
