// Where the player's language starts to read.
#pragma once

#include "ui/text/Localization.h"

inline bool ReadsFromTheRight() { return Localization::Language() == "Arabic"; }
