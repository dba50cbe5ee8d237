/*
 * Carries out a channel's calls on the voices that bear its address; the channel itself keeps only
 * its clip, volume and pitch. At most one of these voices is its own, with `isOver` false, and the
 * others are one-shots from PlayOver. Position and Level ask the own voice, while Stop, volume,
 * pitch and fades reach the one-shots too.
 */
#include "engine/sound/SoundChannel.h"

#include <algorithm>
#include <utility>

#include "engine/sound/Sound.h"
#include "engine/sound/Voices.h"

namespace {

// The action may end the voice: that clears its channel but leaves the array as it is, so the loop
// can go on.
template <class Action>
void ForVoicesOf(const SoundChannel* channel, Action action) {
    for (Voice& voice : Voices::All()) {
        if (voice.channel == channel) action(voice);
    }
}

template <class Test>
Voice* FindVoiceOf(const SoundChannel* channel, Test test) {
    for (Voice& voice : Voices::All()) {
        if (voice.channel == channel && test(voice)) return &voice;
    }
    return nullptr;
}

Voice* OwnVoice(const SoundChannel* channel) {
    return FindVoiceOf(channel, [](const Voice& voice) { return !voice.isOver; });
}

}  // namespace

void SoundChannel::Play(ClipRef newClip, bool loop, float fadeIn) {
    Sound::Open();
    clip = std::move(newClip);
    Voice* voice = OwnVoice(this);
    // The ended voice is used again below, so a channel that has one doesn't depend on Borrow.
    if (voice) voice->End();
    // Playing none thus ends the channel's own clip, while its one-shots sound on.
    if (!clip) return;
    // Gives none when the voices are all taken by channels' own clips; the new clip then stays
    // silent, though Clip() names it.
    if (!voice) voice = Voices::Borrow();
    if (voice) voice->Start(*this, clip, {.loop = loop, .fadeIn = fadeIn});
}

void SoundChannel::PlayOver(const ClipRef& oneShot) {
    if (!oneShot) return;
    Sound::Open();
    if (Voice* voice = Voices::Borrow()) voice->Start(*this, oneShot, {.over = true});
}

void SoundChannel::Stop() {
    ForVoicesOf(this, [](Voice& voice) { voice.End(); });
}

bool SoundChannel::IsPlaying() const {
    // A voice that still waits for its clip to be decoded counts as playing.
    return FindVoiceOf(this, [](const Voice& voice) { return !voice.HasEnded(); }) != nullptr;
}

int SoundChannel::Position() const {
    const Voice* voice = OwnVoice(this);
    return voice ? voice->Position() : 0;
}

void SoundChannel::SetPosition(int sample) {
    if (const Voice* voice = OwnVoice(this)) voice->SetPosition(sample);
}

void SoundChannel::SetVolume(float newVolume) {
    volume = std::clamp(newVolume, 0.0f, 1.0f);
    ForVoicesOf(this, [](const Voice& voice) { voice.ApplyVolume(); });
}

void SoundChannel::SetPitch(float newPitch) {
    pitch = std::max(newPitch, 0.01f);
    ForVoicesOf(this, [this](const Voice& voice) { alSourcef(voice.source, AL_PITCH, pitch); });
}

float SoundChannel::Level() const {
    const Voice* voice = OwnVoice(this);
    // With nothing playing this is 1, the level at which a sound without a fade starts.
    return voice ? voice->level : 1;
}

void SoundChannel::FadeTo(float level, float seconds, AfterFade after) {
    // With 0 seconds and AfterFade::Stop the voices end within this call.
    ForVoicesOf(this, [&](Voice& voice) { voice.FadeTo(level, seconds, after); });
}

bool SoundChannel::IsFadingIn() const {
    // Any rise counts, also one from 0.2 to 0.6.
    return FindVoiceOf(this, [](const Voice& voice) { return voice.levelPerSecond > 0; }) != nullptr;
}

bool SoundChannel::IsFadingOut() const {
    return FindVoiceOf(this, [](const Voice& voice) {
               // A fade that only lowers the level and goes on is not one to stop.
               return voice.levelPerSecond < 0 && voice.afterFade == AfterFade::Stop;
           }) != nullptr;
}
