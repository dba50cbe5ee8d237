// How each creature looks: its shape, its face, its tone, what grows on its head, its markings and its letter.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/draw/Image.h"

// Mask indices after those of the letters a to z.
inline constexpr int TUTORIAL_MASK_INDEX = 26;  // "!"
inline constexpr int QUESTION_MASK_INDEX = 27;  // "?"
inline constexpr int masksOfTribe = 28;

struct HeadWear {
    const char* image;
    float height;          // of its middle, above the ground, on the first friend
    bool isBehind = true;  // the body covers its foot
    bool isTinted = true;  // in the creature's tone
};

// A body, and where it carries what all creatures have; by itself as the first friend does.
struct CreatureBody {
    const char* image;
    const char* spots;
    const char* stripes;
    float size = 1;        // of the whole creature
    float lift = 0;        // of face and head
    float headSize = 1;    // of what grows there
    float shoulders = 42;  // from its middle
    float belly = 62;      // its middle, above the ground
    float bellySize = 1;
};

struct CreatureEye {
    Vec2 place;      // from the middle between a usual pair
    float size = 0;  // 0: there is none
};

struct CreatureEyes {
    CreatureEye left, right;
    bool haveLids = false;  // half over the pupils
};

struct CreatureLook {
    Color tone;
    CreatureBody body;
    CreatureEyes eyes;
    const char* mouth;  // while it says nothing
    HeadWear head;
    const char* marking = nullptr;  // none where the fur is plain
    Color markingColor;
    std::string letter;  // on the belly, in the script of the language
    bool hasTail = false;
    bool isFemale = false;

    // Tribes 1 to 4, masks 0 to 27.
    static CreatureLook Of(int maskIndex, int tribe);
    // Who wears this letter; for one that nobody has, the friend with the question mark.
    static int MaskOf(std::string_view letter);
};
