// Board shapes, the signs of BoardDrawing.h without the row above the board. Each is drawn as its left half and
// mirrored.
#pragma once

#include <array>
#include <string_view>

struct Shape {
    std::array<std::string_view, 8> leftHalf;  // from the top
};

inline constexpr Shape plainShape = {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}};

// Gaps stand on top and holes at the bottom, so that no cell stays empty.
inline constexpr Shape shapes[] = {
    plainShape,
    {{"|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // cut corners
    {{"||oo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // roof
    {{"ooo|", "ooo|", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // valley
    {{"|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", ".ooo"}},  // pebble
    {{"|||o", "||oo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // pyramid
    {{"|oo|", "oooo", "oooo", "oooo", "oooo", "oooo", ".ooo", "..oo"}},  // heart
    {{"o|oo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // towers
    {{"|||o", "||oo", "|ooo", "oooo", "oooo", ".ooo", "..oo", "...o"}},  // diamond
    {{"oo||", "oo||", "ooo|", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // bay
    {{"||oo", "||oo", "oooo", "oooo", "oooo", "oooo", "..oo", "..oo"}},  // cross
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "ooo.", "oo.."}},  // arch
    {{"o|o|", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // crown
    {{"|ooo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}},  // shoulders
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", ".ooo", "..oo"}},  // bowl
};

// Low boards, on which creatures soon reach the bottom of every column.
inline constexpr Shape shapesForCages[] = {
    {{"||||", "||||", "||||", "oooo", "oooo", "oooo", "oooo", "oooo"}},
    {{"||||", "||||", "||oo", "oooo", "oooo", "oooo", "oooo", "oooo"}},
    {{"||||", "||||", "oo||", "oooo", "oooo", "oooo", "oooo", "oooo"}},
    {{"||||", "||||", "|ooo", "|ooo", "oooo", "oooo", "oooo", "oooo"}},
    {{"||||", "|||o", "|||o", "||oo", "oooo", "oooo", "oooo", "oooo"}},
    {{"||||", "||||", "o|o|", "oooo", "oooo", "oooo", "oooo", "oooo"}},
};

// Blockers lie at the bottom: nothing under them has to be filled.
inline constexpr Shape shapesWithBlockers[] = {
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oo##"}},
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "##oo"}},
    {{"|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "#ooo", "##oo"}},
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oo##", "o###"}},
    {{"||oo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "####"}},
    {{"oo|o", "oooo", "oooo", "oooo", "oooo", "#ooo", "#oo#", "#oo#"}},
};
