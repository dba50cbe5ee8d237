// Everything countable that a player can hold: the lines of VorlandexInventoryItems.inc, numbered from 0.
#pragma once

#include "engine/base/EnumNames.h"

enum class VorlandexInventoryItem {
#define ITEM(name, picture) name,
#include "ports/VorlandexInventoryItems.inc"
#undef ITEM
};

template <>
inline constexpr EnumMember<VorlandexInventoryItem> enumMembers<VorlandexInventoryItem>[] = {
#define ITEM(name, picture) {VorlandexInventoryItem::name, #name},
#include "ports/VorlandexInventoryItems.inc"
#undef ITEM
};
