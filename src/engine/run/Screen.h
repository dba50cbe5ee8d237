// Opens the window and joins it to the frame: input comes first, then clips and particles, then the picture.
#pragma once

#include "engine/platform/Window.h"

// False where there is no window; the frame then runs without a picture.
bool OpenScreen(const WindowOptions& options);

// Drawing without a display is slow and mostly unseen: from here on a frame is drawn only when somebody wants its
// picture, asked before the frame is drawn.
void DrawOnlyWantedPictures();
void WantPicture();

// How long the main thread works for each frame, until the next call. Pictures are drawn by this machine, not by a
// phone's graphics: that doesn't count. Zero seconds: no longer.
struct FrameTimes {
    int all = 0;
    int slow = 0;  // took longer than allowed
    double longest = 0;
};
void TimeFrames(double allowedSeconds);
const FrameTimes& TimesOfFrames();
