/*
 * Maps a letter of the level code to its sound: a to z by their distance from LetterA, seven
 * symbols by a table, and whatever else to LetterA.
 */
#include "ui/sound/SoundEvent.h"

SoundEvent GetSpecialLetterSoundEvent(char letter) {
    switch (letter) {
        case '!':
            return SoundEvent::SpecialLetter1;
        case '@':
            return SoundEvent::SpecialLetter2;
        case '#':
            return SoundEvent::SpecialLetter3;
        case '$':
            return SoundEvent::SpecialLetter4;
        case '%':
            return SoundEvent::SpecialLetter5;
        case '^':
            return SoundEvent::SpecialLetter6;
        case '&':
            return SoundEvent::SpecialLetter7;
        default:
            return SoundEvent::LetterA;
    }
}

SoundEvent GetSoundEventForLetter(char letter) {
    const char lower = letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
    if (lower < 'a' || lower > 'z') return GetSpecialLetterSoundEvent(letter);
    // Needs the letters' events to be numbered consecutively in alphabetical order: 'C' becomes
    // 'c', and 'c' - 'a' = 2 gives LetterA + 2.
    return static_cast<SoundEvent>(static_cast<int>(SoundEvent::LetterA) + lower - 'a');
}
