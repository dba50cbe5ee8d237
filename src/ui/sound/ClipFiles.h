// Finds the clips of a sound by its name: NAME, or else NAME1, NAME2 and so on until one is missing.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/SoundClip.h"

class AssetBundle;

// Gives a clip by its name, or none.
using ClipSource = std::function<ClipRef(const std::string& name)>;

std::vector<ClipRef> FindClips(const std::string& name, const ClipSource& source);

// The game's own clips; what a language says its own way lies in a folder of its name.
ClipSource BuiltInClips(const std::string& language);
bool HasBuiltInClips(std::string_view language);  // of its own

// Those of a downloaded language: letters, exclamations and whatever else it says its own way.
ClipSource ClipsOf(std::shared_ptr<const AssetBundle> bundle);
std::string LanguageBundleId(std::string_view language);  // "Languages_French_1.01"
