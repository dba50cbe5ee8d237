// The endless mode, as the screen flow asks for it. It can't be played yet: it is locked, and none is running.
#pragma once

struct EndlessModeManager {
    static bool IsEndlessEnabled() { return false; }
    static bool IsPlayingEndlessMode() { return false; }
    static bool HasJustPlayedEndlessMode() { return false; }  // until another level starts
    static void Play() {}
    static void DeInit() {}
};
