// Recorded instruments, played note by note through FluidSynth.
#pragma once

#include <string_view>
#include <vector>

#include "Instruments.h"

bool IsSampled(std::string_view instrument);

// Plays those of the notes that belong to recorded instruments.
void PlaySampled(const std::vector<Note>& notes, Stereo& out);
