// The game's sound effects by name. Null is no sound.
#pragma once

#include <array>
#include <string_view>

enum class SoundEvent : int {
#define SOUND_EVENT(number, name) name = number,
#include "ui/sound/SoundEvents.inc"
#undef SOUND_EVENT
};

inline constexpr int soundEventCount = 0
#define SOUND_EVENT(number, name) +1
#include "ui/sound/SoundEvents.inc"
#undef SOUND_EVENT
    ;

// By number. Templates name their sounds with these too.
constexpr std::array<std::string_view, soundEventCount> EnumNames(SoundEvent) {
    std::array<std::string_view, soundEventCount> names;
#define SOUND_EVENT(number, name) names[number] = #name;
#include "ui/sound/SoundEvents.inc"
#undef SOUND_EVENT
    names[static_cast<int>(SoundEvent::Null)] = "NULL";
    return names;
}

constexpr std::string_view ToString(SoundEvent event) { return EnumNames(event)[static_cast<int>(event)]; }

// Letters come in the code of the level files: a to z in either case, and the symbols of a language's extra letters.
SoundEvent GetSoundEventForLetter(char letter);
SoundEvent GetSpecialLetterSoundEvent(char letter);
