// Reads the tags of a text: what is left are letters that know how they look.
#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

struct StyledLetter {
    char32_t character = 0;
    float scale = 1;
    Color color;  // its alpha counts even where the colour is the label's
    bool hasOwnColor = false;
    bool isBold = false;
};

// `size` is what <size=40> is measured against. Unknown tags are text.
void ReadTags(std::string_view text, float size, std::vector<StyledLetter>& letters);
void ReadPlain(std::string_view text, std::vector<StyledLetter>& letters);  // tags are letters like others
