// Breaks a text into lines and gives each letter its place.
#pragma once

#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/base/Geometry.h"

struct Glyph;

enum class TextAlign { Left, Center, Right };

template <>
inline constexpr EnumMember<TextAlign> enumMembers<TextAlign>[] = {
    {TextAlign::Left, "left"}, {TextAlign::Center, "center"}, {TextAlign::Right, "right"}};

enum class TextStand { Top, Middle, Bottom };

template <>
inline constexpr EnumMember<TextStand> enumMembers<TextStand>[] = {
    {TextStand::Top, "top"}, {TextStand::Middle, "middle"}, {TextStand::Bottom, "bottom"}};

// Tags within a text: <color=#fdd414>, <alpha=#80>, <size=40> or <size=80%>, <b>, each up to its closing tag.
struct TextStyle {
    std::string text;
    std::string font;
    float size = 40;
    // Above zero: the size shrinks down to this until the text fits into the box.
    float minSize = 0;
    Vec2 box;  // a side of zero does not limit
    bool wraps = true;
    TextAlign align = TextAlign::Center;
    TextStand stand = TextStand::Middle;
    float lineSpacing = 0;    // in hundredths of the size, on top of the font's own
    float letterSpacing = 0;  // likewise
    // Centres what is seen rather than the line: for single letters on tiles.
    bool centersInk = false;
    bool hasTags = true;      // false for what people have written
    bool inCapitals = false;  // as headings are; Arabic has none

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

struct PlacedLetter {
    const Glyph* glyph;
    Vec2 place;  // of its origin on the baseline
    float size;
    Color color;
    bool hasOwnColor;
    bool isBold;
    int turn = 0;  // in which it is read
};

struct TextLayout {
    std::vector<PlacedLetter> letters;  // around the middle of the box
    Vec2 size;                          // as printed
    float usedSize = 0;
    int lineCount = 0;

    void Arrange(const TextStyle& style);
};
