// The outlines of islands.
#pragma once

#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "map/Chance.h"

struct IslandPlan;

struct CoastPoint {
    Vec2 place;
    Vec2 outward;  // of length 1
};

// Closed lines with the land on their left: around the island, around its lagoons and the islets in them.
using Coast = std::vector<std::vector<CoastPoint>>;

// Small islands are round. The land of large ones follows their way; every bay is wide enough for its shallows.
Coast MakeCoast(const IslandPlan& plan);
// What lies within the coast, but for its small waves: far quicker to tell than the coast.
std::function<bool(Vec2)> LandOf(const IslandPlan& plan);
// With few points. What is drawn that far outside it leaves its place by about `deviation`, and never by twice that.
Coast Simplified(const Coast& coast, float deviation, float outset);
bool IsWithin(const Coast& coast, Vec2 place);
Rect BoundsOf(const Coast& coast);
