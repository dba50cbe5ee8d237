// The colours of the six elements, for what flies off their tiles, those of multipliers and of time.
#pragma once

#include <algorithm>
#include <array>

#include "engine/base/Geometry.h"
#include "levels/TileColor.h"

inline Color ColorOf(TileColor color) {
    static const std::array colors{Color::FromHex(0xf2553d), Color::FromHex(0x2f86ea), Color::FromHex(0x4fcbd0),
                                   Color::FromHex(0x5cb83c), Color::FromHex(0xfbbd2c), Color::FromHex(0xee62b4)};
    return color < TileColor::Unset ? colors[static_cast<std::size_t>(color)] : Color::FromHex(0xfff3c4);
}

// Of the light that comes from a tile, and of the splinters in it.
inline Color PaleColorOf(TileColor color) { return Lerp(ColorOf(color), {}, 0.6f); }

// For two, three, and more.
inline Color ColorOfMultiplier(int multiplier) {
    static const std::array colors{Color::FromHex(0x3fae49), Color::FromHex(0xf08a1d), Color::FromHex(0xe2393f)};
    return colors[static_cast<std::size_t>(std::clamp(multiplier - 2, 0, 2))];
}

// Of a letter's time: green while full, red when nearly out.
inline Color ColorOfTimer(float share) {
    static const Color full = Color::FromHex(0x4cc93f), half = Color::FromHex(0xffc02e), out = Color::FromHex(0xf0402f);
    return share > 0.5f ? Lerp(half, full, 2 * share - 1) : Lerp(out, half, 2 * share);
}
