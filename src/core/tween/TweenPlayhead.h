// Where a tween stands on its way: one leg a step, so that each end shows for a frame.
#pragma once

#include "core/tween/MyTween.h"

class TweenPlayhead {
  public:
    TweenPlayhead(float passSeconds, Loop loopMode, int loops) : time(passSeconds), loop(loopMode), numOfLoops(loops) {}

    bool IsPlaying() const { return playing; }

    // The fraction of the way after `delta` more seconds. Without a duration every step ends a pass.
    float Advance(float delta) { return reverse ? GoBack(delta) : GoForth(delta); }

  private:
    float GoForth(float delta) {
        timeSoFar += delta;
        if (time > 0 && timeSoFar <= time) return timeSoFar / time;
        if (loop == Loop::pingPong) {
            timeSoFar = time;
            reverse = true;
            return 1;
        }
        if (loop == Loop::loop && --numOfLoops > 0) {
            timeSoFar = 0;
            return 0;
        }
        playing = false;
        return 1;
    }

    float GoBack(float delta) {
        timeSoFar -= delta;
        if (time > 0 && timeSoFar >= 0) return timeSoFar / time;
        timeSoFar = 0;
        reverse = false;
        if (numOfLoops == 1) playing = false;
        if (numOfLoops > 0) --numOfLoops;  // none to count: swings until stopped
        return 0;
    }

    float time;
    Loop loop;
    int numOfLoops;
    float timeSoFar = 0;
    bool reverse = false;
    bool playing = true;
};
