// Where everything lies on the maps: one table for all of them, templates/map/Layout.json. The map_maker lays it
// out; what it places badly is moved by hand.
#pragma once

#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/draw/Image.h"
#include "engine/object/Object.h"

enum class IslandLook {
    Meadow,
    Dune,
    Lagoon,
    Blossom,
    Ember,
    Frost,
    Forest,
    Coral,
    Orchard,
    Crystal,
    Lavender,
    Marsh,
    Dusk,
    Market
};

template <>
inline constexpr EnumMember<IslandLook> enumMembers<IslandLook>[] = {
    {IslandLook::Meadow, "meadow"},   {IslandLook::Dune, "dune"},         {IslandLook::Lagoon, "lagoon"},
    {IslandLook::Blossom, "blossom"}, {IslandLook::Ember, "ember"},       {IslandLook::Frost, "frost"},
    {IslandLook::Forest, "forest"},   {IslandLook::Coral, "coral"},       {IslandLook::Orchard, "orchard"},
    {IslandLook::Crystal, "crystal"}, {IslandLook::Lavender, "lavender"}, {IslandLook::Marsh, "marsh"},
    {IslandLook::Dusk, "dusk"},       {IslandLook::Market, "market"}};

struct IslandPlan {
    Vec2 position;  // of its middle, from the middle of the map's foot
    Vec2 size;
    IslandLook look = IslandLook::Meadow;
    Image landmark;
    int coast = 0;            // another number, another outline and other plants
    std::vector<Vec2> nodes;  // from the island's middle, in the order of the levels
    Vec2 creature;            // where it stands
    // Of large islands: the land lies around them and the levels.
    Vec2 hill;                 // with the landmark
    std::vector<Vec2> groves;  // where plants stand

    bool IsLarge() const { return !groves.empty(); }
};

template <class Visitor>
void DescribeRecord(Visitor& visit, IslandPlan& plan) {
    visit("position", plan.position);
    visit("size", plan.size);
    visit("look", plan.look);
    visit("landmark", plan.landmark);
    visit("coast", plan.coast);
    visit("nodes", plan.nodes);
    visit("creature", plan.creature);
    visit("hill", plan.hill);
    visit("groves", plan.groves);
}

// What lies in the sea beside the islands.
struct Scenery {
    Image image;
    Vec2 position;
    float scale = 1;
};

template <class Visitor>
void DescribeRecord(Visitor& visit, Scenery& scenery) {
    visit("image", scenery.image);
    visit("position", scenery.position);
    visit("scale", scenery.scale);
}

class MapLayout : public Component {
  public:
    static constexpr float MAP_WIDTH = 2000;

    std::vector<float> heights;                 // by map; one whose islands need more room is higher
    std::vector<IslandPlan> islands;            // of all maps, in order, also those that wait for an update
    IslandPlan longIsland;                      // the last on the fifth map has ten levels more than others
    std::vector<std::vector<Scenery>> scenery;  // by map, from its foot upwards
    Vec2 gate;  // on the first map, between the levels 40 and 41: the way leads through it

    std::vector<IslandPlan> IslandsOf(int mapNumber) const;  // those that are revealed
    int MostIslands() const;                                 // that can be revealed
    float HeightOf(int mapNumber) const;

    static void Describe(Class<MapLayout>& c);
};
