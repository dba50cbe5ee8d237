// Opens the window and joins it to the frame: input comes first, then clips and particles, then the picture.
#pragma once

#include "engine/platform/Window.h"

// False where there is no window; the frame then runs without a picture.
bool OpenScreen(const WindowOptions& options);
