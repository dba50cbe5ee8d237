// Board shapes, the signs of BoardDrawing.h without the row above the board. Each is drawn as its left half and
// mirrored.
#pragma once

#include <array>
#include <string_view>

struct Shape {
    std::array<std::string_view, 8> leftHalf;  // from the top
    bool letsCagesOut;                         // every column reaches the bottom with a tile
};

inline constexpr Shape plainShape = {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true};

// Gaps stand on top and holes at the bottom, so that no cell stays empty.
inline constexpr Shape shapes[] = {
    plainShape,
    {{"|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // cut corners
    {{"||oo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // roof
    {{"ooo|", "ooo|", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // valley
    {{"|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", ".ooo"}, false},  // pebble
    {{"|||o", "||oo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // pyramid
    {{"|oo|", "oooo", "oooo", "oooo", "oooo", "oooo", ".ooo", "..oo"}, false},  // heart
    {{"o|oo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // towers
    {{"|||o", "||oo", "|ooo", "oooo", "oooo", ".ooo", "..oo", "...o"}, false},  // diamond
    {{"oo||", "oo||", "ooo|", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // bay
    {{"||oo", "||oo", "oooo", "oooo", "oooo", "oooo", "..oo", "..oo"}, false},  // cross
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "ooo.", "oo.."}, false},  // arch
    {{"o|o|", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // crown
    {{"|ooo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo"}, true},   // shoulders
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", ".ooo", "..oo"}, false},  // bowl
};

// Blockers lie at the bottom: nothing under them has to be filled.
inline constexpr Shape shapesWithBlockers[] = {
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oo##"}, false},
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "##oo"}, false},
    {{"|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "#ooo", "##oo"}, false},
    {{"oooo", "oooo", "oooo", "oooo", "oooo", "oooo", "oo##", "o###"}, false},
    {{"||oo", "|ooo", "oooo", "oooo", "oooo", "oooo", "oooo", "####"}, false},
    {{"oo|o", "oooo", "oooo", "oooo", "oooo", "#ooo", "#oo#", "#oo#"}, false},
};
