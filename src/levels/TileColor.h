// The numbers are stored in level files, and index the planes of the colour bit boards.
#pragma once

#include "engine/base/EnumNames.h"

enum class TileColor { Red, Blue, Cyan, Green, Yellow, Pink, Unset, Letter };

template <>
inline constexpr EnumMember<TileColor> enumMembers<TileColor>[] = {
    {TileColor::Red, "Red"},     {TileColor::Blue, "Blue"},     {TileColor::Cyan, "Cyan"},
    {TileColor::Green, "Green"}, {TileColor::Yellow, "Yellow"}, {TileColor::Pink, "Pink"},
    {TileColor::Unset, "Unset"}, {TileColor::Letter, "Letter"}};
