// The game's sound effects by name. Null is no sound.
#pragma once

#include <iterator>

#include "engine/base/EnumNames.h"

enum class SoundEvent : int {
#define SOUND_EVENT(number, name) name = number,
#include "ui/sound/SoundEvents.inc"
#undef SOUND_EVENT
};

template <>
inline constexpr EnumMember<SoundEvent> enumMembers<SoundEvent>[] = {
#define SOUND_EVENT(number, name) {SoundEvent::name, SoundEvent::name == SoundEvent::Null ? "NULL" : #name},
#include "ui/sound/SoundEvents.inc"
#undef SOUND_EVENT
};

inline constexpr int soundEventCount = std::size(enumMembers<SoundEvent>);

// Letters come in the code of the level files: a to z in either case, and the symbols of a language's extra letters.
SoundEvent GetSoundEventForLetter(char letter);
SoundEvent GetSpecialLetterSoundEvent(char letter);
