// The kinds of cells. A PassThrough is a gap that tiles fall through, an InvisibleBlocker a hole that stops them.
#pragma once

#include "engine/base/EnumNames.h"

enum class PlaceHolderType { PassThrough, InteractableTile, Blocker, InvisibleBlocker, TileSpawner };

template <>
inline constexpr EnumMember<PlaceHolderType> enumMembers<PlaceHolderType>[] = {
    {PlaceHolderType::PassThrough, "PassThrough"},
    {PlaceHolderType::InteractableTile, "InteractableTile"},
    {PlaceHolderType::Blocker, "Blocker"},
    {PlaceHolderType::InvisibleBlocker, "InvisibleBlocker"},
    {PlaceHolderType::TileSpawner, "TileSpawner"}};

// What a level's cells are made of: jelly under each tile, or jelly in ice in place of each blocker.
enum class CellTemplates { Plain, Jelly, BlockedJelly };

template <>
inline constexpr EnumMember<CellTemplates> enumMembers<CellTemplates>[] = {
    {CellTemplates::Plain, "Plain"},
    {CellTemplates::Jelly, "Jelly"},
    {CellTemplates::BlockedJelly, "BlockedJelly"}};
