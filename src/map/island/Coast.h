// The outlines of islands.
#pragma once

#include <functional>
#include <vector>

#include "engine/base/Geometry.h"

struct IslandPlan;

// A draw that repeats: the same island looks the same at each visit.
class Chance {
  public:
    explicit Chance(int seed) : state(static_cast<unsigned>(seed) * 2654435761u + 97u) {}
    float Between(float low, float high);
    int Below(int count) { return static_cast<int>(Between(0, static_cast<float>(count) - 0.001f)); }

  private:
    unsigned state;
};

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
// With as few points as keep it that close to the line.
Coast Simplified(const Coast& coast, float deviation);
bool IsWithin(const Coast& coast, Vec2 place);
Rect BoundsOf(const Coast& coast);
