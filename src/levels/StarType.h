// The grade of a score; its number is the count of stars.
#pragma once

#include "engine/base/EnumNames.h"

enum class StarType { None, Bronze, Silver, Gold };

template <>
inline constexpr EnumMember<StarType> enumMembers<StarType>[] = {
    {StarType::None, "None"}, {StarType::Bronze, "Bronze"}, {StarType::Silver, "Silver"}, {StarType::Gold, "Gold"}};
