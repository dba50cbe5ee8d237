// The device's voices, lent to whatever plays. For the files of this folder.
#pragma once

#include <AL/al.h>

#include <array>
#include <memory>

#include "engine/sound/SoundChannel.h"
#include "engine/sound/SoundStream.h"

struct Voice {
    ALuint source = 0;
    const SoundChannel* channel = nullptr;  // none while free
    ClipRef clip;                           // held until the device is done with it
    std::unique_ptr<SoundStream> stream;    // of a long clip
    bool isWaiting = false;                 // until the clip is decoded
    bool isOver = false;                    // a one-shot over the channel's own clip
    float level = 1;
    float levelAtEnd = 1;
    float levelPerSecond = 0;  // 0: no fade runs
    AfterFade afterFade = AfterFade::GoOn;

    struct Way {
        bool over = false;
        bool loop = false;
        float fadeIn = 0;
    };
    void Start(const SoundChannel& owner, const ClipRef& newClip, Way way);
    void BeginWhenDecoded();
    void End();
    void ApplyVolume() const;
    bool HasEnded() const;
    int Position() const;
    void SetPosition(int sample) const;
    void FadeTo(float newLevel, float seconds, AfterFade after);
    void MoveFade(float seconds);

  private:
    void FinishFade();
};

namespace Voices {

constexpr int count = 64;

std::array<Voice, count>& All();
void Open();
void Close();
void MoveFades(float seconds);
void BeginDecoded();
void RefillStreams();
void TakeBackEnded();

// A free voice, else the one-shot that has played for longest, else none.
Voice* Borrow();

}  // namespace Voices
