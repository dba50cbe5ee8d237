// The leagues of the letter rush, from the lowest. Stored by number; settings, texts and the server know their names.
#pragma once

#include "engine/base/EnumNames.h"

enum class LetterRushLeague { copper, bronze, silver, gold, diamond };

template <>
inline constexpr EnumMember<LetterRushLeague> enumMembers<LetterRushLeague>[] = {
    {LetterRushLeague::copper, "copper"},
    {LetterRushLeague::bronze, "bronze"},
    {LetterRushLeague::silver, "silver"},
    {LetterRushLeague::gold, "gold"},
    {LetterRushLeague::diamond, "diamond"}};
