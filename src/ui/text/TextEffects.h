// Texts that appear letter by letter, as if somebody spoke.
#pragma once

#include <functional>
#include <string>

#include "engine/text/Label.h"

namespace TextEffects {

// Letter by letter, without moving what is there already. An Arabic line begins at its right end.
Routine RevealTextCoroutine(Handle<Label> label, std::string text, std::function<void()> onComplete);

}  // namespace TextEffects
