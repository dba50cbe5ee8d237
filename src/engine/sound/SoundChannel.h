// Plays one clip, once or looping, and any number of others over it. Volume, pitch, fades and Stop act on all.
#pragma once

#include "engine/sound/SoundClip.h"

enum class AfterFade { GoOn, Stop };

class SoundChannel {
  public:
    SoundChannel() = default;
    ~SoundChannel() { Stop(); }
    SoundChannel(const SoundChannel&) = delete;
    SoundChannel& operator=(const SoundChannel&) = delete;

    // From its beginning, rising from silence over `fadeIn` seconds; the clip played before it ends.
    void Play(ClipRef newClip, bool loop = false, float fadeIn = 0);
    void PlayOver(const ClipRef& oneShot);
    void Stop();
    bool IsPlaying() const;

    const ClipRef& Clip() const { return clip; }
    int Position() const;  // in samples of Clip()
    void SetPosition(int sample);

    float Volume() const { return volume; }  // 0 to 1
    void SetVolume(float newVolume);
    float Pitch() const { return pitch; }  // a factor on the speed of playing
    void SetPitch(float newPitch);

    // A fade moves the level, a factor on the volume, of what plays at the moment; what starts later is at 1.
    // It runs on real time, so that no sound hangs half faded in a pause.
    float Level() const;  // of Clip()
    void FadeTo(float level, float seconds, AfterFade after = AfterFade::GoOn);
    bool IsFadingIn() const;
    bool IsFadingOut() const;  // to stop

  private:
    ClipRef clip;
    float volume = 1;
    float pitch = 1;
};
