// Finds the clips of a sound by its name: NAME, or else NAME1, NAME2 and so on until one is missing.
#pragma once

#include <string>
#include <vector>

#include "ports/LanguageSoundsPort.h"

std::vector<ClipRef> FindClips(const std::string& name, const ClipSource& source);

// The game's own clips; what a language says its own way lies in a folder of its name.
ClipSource BuiltInClips(const std::string& language);
