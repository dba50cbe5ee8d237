// A word in letter tiles that stand in an arch, from the side where reading begins.
#pragma once

#include <string_view>
#include <vector>

#include "engine/object/Object.h"

struct LetterArch {
    Vec2 radius;
    float widestStep;  // degrees from one letter to the next
    float longest;     // degrees; the letters of longer words move together
    float lean = 1;    // how much of the arch's slope they follow
    float size = 1;

    // Around the middle of `parent`.
    std::vector<Handle<Object>> Spell(Object& parent, std::string_view word) const;
};
