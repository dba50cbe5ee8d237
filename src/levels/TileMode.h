// Flag values: a set of modes fits into one number.
#pragma once

#include "engine/base/EnumNames.h"

enum class TileMode { None = 0, Normal = 1, Striped = 2, Bomb = 8, SuperBomb = 16, BringToBottom = 32 };

template <>
inline constexpr EnumMember<TileMode> enumMembers<TileMode>[] = {
    {TileMode::None, "None"}, {TileMode::Normal, "Normal"},       {TileMode::Striped, "Striped"},
    {TileMode::Bomb, "Bomb"}, {TileMode::SuperBomb, "SuperBomb"}, {TileMode::BringToBottom, "BringToBottom"}};
