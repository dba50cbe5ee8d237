// How each creature looks: its tone, what grows on its head, its markings and its letter.
#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "engine/draw/Image.h"

// Mask indices after those of the letters a to z.
inline constexpr int TUTORIAL_MASK_INDEX = 26;  // "!"
inline constexpr int QUESTION_MASK_INDEX = 27;  // "?"
inline constexpr int masksOfTribe = 28;

struct HeadWear {
    const char* image;
    float height;          // of its middle, above the ground
    bool isBehind = true;  // the body covers its foot
    bool isTinted = true;  // in the creature's tone
};

struct CreatureLook {
    Color tone;
    HeadWear head;
    const char* marking = nullptr;  // none where the fur is plain
    Color markingColor;
    std::string letter;  // on the belly, in the script of the language
    bool hasTail = false;
    bool isFemale = false;

    // Tribes 1 to 4, masks 0 to 27.
    static CreatureLook Of(int maskIndex, int tribe);
};
