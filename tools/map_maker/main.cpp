// Lays out the islands of all maps and the way through them.
//
//     map_maker > assets/templates/map/Layout.json
//
// The table is then adjusted by hand: run this again only to begin anew.
#include <cmath>
#include <cstdio>
#include <string>

#include "core/GameConstants.h"
#include "levels/MapArithmetic.h"
#include "map/MapLayout.h"
#include "map/island/Coast.h"

namespace {

constexpr float heights[] = {21500, 17700, 16025};

// Each island is what its name says (map.island1 and so on), the last six wait for an update.
struct Character {
    IslandLook look;
    const char* landmark;
};
using enum IslandLook;
constexpr Character characters[] = {
    {Meadow, "mapHut"},           {Coral, "landShell"},       {Lagoon, "landSailboat"},  {Blossom, "landGazebo"},
    {Dusk, "landLantern"},        {Forest, "landOldTree"},    {Orchard, "landLemon"},    {Dusk, "landMoon"},
    {Market, "landDrum"},         {Frost, "landArch"},        {Meadow, "landSwan"},      {Orchard, "landHive"},
    {Dune, "landPyramid"},        {Coral, "landCoral"},       {Lagoon, "landTurtle"},    {Forest, "landFalls"},
    {Dune, "landSandCastle"},     {Lavender, "landWindGate"}, {Orchard, "landOrange"},   {Crystal, "landCrystalCave"},
    {Meadow, "landFlower"},       {Dune, "landWreck"},        {Lagoon, "mapLighthouse"}, {Forest, "landPagoda"},
    {Frost, "landIgloo"},         {Coral, "landHammock"},     {Market, "mapStall"},      {Frost, "landMountain"},
    {Blossom, "landLyre"},        {Dusk, "landStarOasis"},    {Marsh, "landFrog"},       {Ember, "mapVolcano"},
    {Orchard, "landPomegranate"}, {Marsh, "landStoneHead"},   {Meadow, "landKite"},      {Lavender, "landWindmill"},
    {Market, "landClockTower"},   {Crystal, "landCave"},      {Coral, "landPearl"},      {Dune, "landCactus"},
    {Dusk, "landOldTree"},        {Lagoon, "landHammock"},    {Blossom, "landBook"},     {Frost, "landEagle"},
    {Market, "landHouses"},       {Ember, "landSunGate"},     {Meadow, "landBalloon"},   {Lagoon, "mapHut"},
    {Forest, "landFalls"},        {Coral, "landSailboat"},    {Marsh, "landSwan"},       {Dune, "landWindGate"},
};

struct Way {
    std::vector<Vec2> nodes;
    Vec2 creature;
};

// The ways over small islands, drawn by hand: from the lower right or left to the top.
const std::vector<Way> smallWays{
    {{{240, -140}, {50, -185}, {-160, -95}, {20, 20}, {-50, 190}}, {225, 20}},
    {{{-60, -195}, {150, -130}, {265, 30}, {80, 70}, {-90, 175}}, {-210, -70}},
    {{{-240, -120}, {-50, -180}, {160, -130}, {90, 50}, {-80, 165}}, {275, 10}},
    {{{60, -200}, {-150, -150}, {-270, 20}, {-80, 60}, {50, 190}}, {190, -75}},
};

Way Mirrored(Way way) {
    for (Vec2& node : way.nodes) node.x = -node.x;
    way.creature.x = -way.creature.x;
    return way;
}

// In sharp bends levels come too near to one another: they give way to all sides.
void SpreadOut(std::vector<Vec2>& nodes, Vec2 size) {
    constexpr float room = 172;
    for (int round = 0; round < 200; ++round) {
        for (std::size_t i = 0; i < nodes.size(); ++i) {
            for (std::size_t k = 0; k < i; ++k) {
                const Vec2 apart = nodes[i] - nodes[k];
                const float distance = std::max(1.0f, apart.Length());
                if (distance >= room) continue;
                const Vec2 push = apart * (0.25f * (room - distance) / distance);
                nodes[i] += push;
                nodes[k] += push * -1;
            }
        }
        for (Vec2& node : nodes) {
            node.x = std::clamp(node.x, size.x * -0.35f, size.x * 0.35f);
            node.y = std::clamp(node.y, size.y * -0.37f, size.y * 0.36f);
        }
    }
}

// The ways over large islands, as shares of their size: to and fro, around a bay, up and down.
const std::vector<std::vector<Vec2>> largeWays{
    {{0.3f, -0.36f},
     {-0.1f, -0.38f},
     {-0.34f, -0.24f},
     {-0.2f, -0.06f},
     {0.15f, -0.1f},
     {0.34f, 0.04f},
     {0.2f, 0.2f},
     {-0.1f, 0.14f},
     {-0.32f, 0.24f},
     {-0.1f, 0.36f}},
    {{-0.05f, -0.37f},
     {-0.32f, -0.29f},
     {-0.34f, 0},
     {-0.15f, 0.08f},
     {0, -0.1f},
     {0.16f, -0.25f},
     {0.33f, -0.1f},
     {0.34f, 0.14f},
     {0.14f, 0.2f},
     {-0.06f, 0.2f},
     {-0.28f, 0.26f},
     {-0.12f, 0.37f}},
    {{-0.32f, -0.34f},
     {-0.35f, -0.08f},
     {-0.3f, 0.2f},
     {-0.13f, 0.28f},
     {-0.03f, 0.06f},
     {0, -0.2f},
     {0.14f, -0.34f},
     {0.32f, -0.22f},
     {0.34f, 0.04f},
     {0.28f, 0.24f},
     {0.1f, 0.36f}},
};

// At an even pace, along a curve through the points of a way.
Way BendingWay(Vec2 size, int count, int seed) {
    const std::vector<Vec2>& points = largeWays[static_cast<std::size_t>(seed) % largeWays.size()];
    const float side = seed % 2 == 0 ? 1 : -1;
    const auto pointAt = [&](int i) {
        return points[static_cast<std::size_t>(std::clamp(i, 0, static_cast<int>(points.size()) - 1))];
    };
    const auto at = [&](float share) {
        const float place = share * static_cast<float>(points.size() - 1);
        const int from = static_cast<int>(place);
        const float t = place - static_cast<float>(from);
        const Vec2 a = pointAt(from - 1), b = pointAt(from), c = pointAt(from + 1), d = pointAt(from + 2);
        const Vec2 bent =
            (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) *
            0.5f;
        return size * bent * Vec2{side, 1};
    };
    constexpr int steps = 2000;
    float length = 0;
    for (int i = 0; i < steps; ++i) length += (at((i + 1.0f) / steps) - at(static_cast<float>(i) / steps)).Length();

    Way way{{at(0)}, {}};
    float walked = 0;
    for (int i = 0; i < steps && std::ssize(way.nodes) < count; ++i) {
        walked += (at((i + 1.0f) / steps) - at(static_cast<float>(i) / steps)).Length();
        const bool isDue = walked >= length * static_cast<float>(way.nodes.size()) / static_cast<float>(count - 1) - 1;
        if (isDue) way.nodes.push_back(at((i + 1.0f) / steps));
    }
    while (std::ssize(way.nodes) < count) way.nodes.push_back(at(1));
    SpreadOut(way.nodes, size);
    // The creature has the corner that is furthest from the way.
    constexpr Vec2 cageMiddle{0, 105};
    float best = 0;
    for (float x = -0.33f; x < 0.34f; x += 0.055f) {
        for (float y = -0.34f; y < 0.2f; y += 0.045f) {
            const Vec2 place = size * Vec2{x, y};
            float nearest = 1e9f;
            for (const Vec2 node : way.nodes) {
                const Vec2 apart = place + cageMiddle - node;
                nearest = std::min(nearest, Vec2{apart.x, apart.y * 0.72f}.Length());
            }
            if (nearest > best) {
                best = nearest;
                way.creature = place;
            }
        }
    }
    return way;
}

std::string Pair(Vec2 place) {
    return "[" + std::to_string(std::lround(place.x)) + ", " + std::to_string(std::lround(place.y)) + "]";
}

void Print(const IslandPlan& plan, bool isLast) {
    std::string nodes;
    for (const Vec2 node : plan.nodes) nodes += (nodes.empty() ? "" : ", ") + Pair(node);
    const std::string look(NameOf(plan.look));
    std::printf(
        "        { \"position\": %s, \"size\": %s, \"look\": \"%s\", \"landmark\": \"%s\",\n"
        "          \"coast\": %d, \"creature\": %s, \"nodes\": [%s] }%s\n",
        Pair(plan.position).c_str(), Pair(plan.size).c_str(), look.c_str(), plan.landmark.Name().c_str(), plan.coast,
        Pair(plan.creature).c_str(), nodes.c_str(), isLast ? "" : ",");
}

std::vector<IslandPlan> LayOutMap(int mapNumber) {
    const int first = MapArithmetic::GetIslandsBeforeMap(mapNumber);
    const int end = std::min<int>(std::size(characters), MapArithmetic::GetIslandsBeforeMap(mapNumber + 1));
    std::vector<IslandPlan> plans;
    float foot = 330;
    for (int island = first; island < end; ++island) {
        Chance chance(island + 3);
        const int levels = MapArithmetic::GetNumberOfLevelsOnIsland(island);
        const bool isSmall = levels == 5;
        IslandPlan plan;
        plan.size = isSmall ? Vec2{chance.Between(840, 920), chance.Between(620, 660)}
                            : Vec2{chance.Between(1280, 1400), chance.Between(1060, 1110)};
        const float side = island % 2 == 0 ? 1 : -1;
        plan.position = {side * chance.Between(isSmall ? 290.0f : 110.0f, isSmall ? 430.0f : 270.0f),
                         foot + plan.size.y * 0.5f};
        foot += isSmall ? 625 : 1185;
        plan.look = characters[island].look;
        plan.landmark = characters[island].landmark;
        plan.coast = island + 1;
        Way way = isSmall ? smallWays[static_cast<std::size_t>(island) % smallWays.size()]
                          : BendingWay(plan.size, levels, island);
        if (isSmall && island % 3 == 1) way = Mirrored(way);
        plan.nodes = way.nodes;
        plan.creature = way.creature;
        plans.push_back(plan);
    }
    // Spread over the whole height, room for the sky above the last one. Those to come follow at the same distance.
    const int shown = std::min(end, GameConstants::NUM_OF_ISLANDS) - first;
    const IslandPlan& last = plans[static_cast<std::size_t>(shown) - 1];
    const float stretch = (heights[mapNumber - 1] - 620) / (last.position.y + last.size.y * 0.5f);
    for (IslandPlan& plan : plans) plan.position.y *= std::max(1.0f, stretch);
    return plans;
}

// Where the sea is empty, also beyond the edges that the farthest view still shows.
std::vector<Scenery> MakeScenery(const std::vector<IslandPlan>& islands, int mapNumber) {
    struct Kind {
        const char* image;
        float room;
    };
    constexpr Kind kinds[] = {{"seaIslet", 190}, {"seaRocks", 130}, {"seaReef", 150},   {"seaShip", 170},
                              {"seaWhale", 180}, {"seaReef", 150},  {"seaIslet", 190},  {"seaDolphin", 130},
                              {"seaRocks", 130}, {"seaBottle", 80}, {"seaIceberg", 150}};
    Chance chance(mapNumber * 1000);
    std::vector<Scenery> scenery;
    const float end = islands.back().position.y + islands.back().size.y * 0.5f;
    for (int attempt = 0; attempt < 3000; ++attempt) {
        const Kind& kind = kinds[chance.Below(static_cast<int>(std::size(kinds)))];
        const Vec2 place{chance.Between(-1700, 1700), chance.Between(150, end)};
        const auto isIslandFar = [&](const IslandPlan& island) {
            const Vec2 away = place - island.position;
            const Vec2 reach = island.size * 0.5f + Vec2{kind.room, kind.room};
            return std::abs(away.x) > reach.x || std::abs(away.y) > reach.y;
        };
        const auto isWayFar = [&](const IslandPlan& island) {
            const auto next = &island + 1;
            if (next == islands.data() + islands.size()) return true;
            const Vec2 from = island.position + island.nodes.back();
            const Vec2 to = next->position + next->nodes.front();
            for (float share = 0; share <= 1; share += 0.1f) {
                if ((Lerp(from, to, share) - place).Length() < kind.room + 60) return false;
            }
            return true;
        };
        const auto isOtherFar = [&](const Scenery& other) {
            const bool isSame = other.image.Name() == kind.image;
            return (place - other.position).Length() > (isSame ? 1700.0f : 480.0f);
        };
        if (!std::ranges::all_of(islands, isWayFar)) continue;
        if (!std::ranges::all_of(islands, isIslandFar) || !std::ranges::all_of(scenery, isOtherFar)) continue;
        const float side = chance.Below(2) == 0 ? -1 : 1;
        scenery.push_back({kind.image, place, side * chance.Between(0.85f, 1.15f)});
    }
    std::ranges::sort(scenery, {}, [](const Scenery& thing) { return thing.position.y; });
    return scenery;
}

void Print(const std::vector<Scenery>& scenery, bool isLast) {
    std::printf("        [\n");
    for (std::size_t i = 0; i < scenery.size(); ++i) {
        const Scenery& thing = scenery[i];
        std::printf("          { \"image\": \"%s\", \"position\": %s, \"scale\": %.2f }%s\n",
                    thing.image.Name().c_str(), Pair(thing.position).c_str(), thing.scale,
                    i + 1 == scenery.size() ? "" : ",");
    }
    std::printf("        ]%s\n", isLast ? "" : ",");
}

}  // namespace

int main() {
    std::vector<IslandPlan> islands;
    std::vector<std::vector<Scenery>> scenery;
    for (int map = 1; map <= GameConstants::NUMBER_OF_MAPS; ++map) {
        const std::vector<IslandPlan> plans = LayOutMap(map);
        islands.insert(islands.end(), plans.begin(), plans.end());
        scenery.push_back(MakeScenery(plans, map));
    }
    const IslandPlan& before = islands[7];
    const IslandPlan& after = islands[8];
    const Vec2 gate = (before.position + before.nodes.back() + after.position + after.nodes.front()) * 0.5f;
    std::printf(
        "{\n  \"name\": \"layout\",\n  \"components\": [\n    {\n      \"type\": \"MapLayout\",\n"
        "      \"heights\": [%.0f, %.0f, %.0f],\n      \"gate\": %s,\n      \"islands\": [\n",
        heights[0], heights[1], heights[2], Pair(gate).c_str());
    for (std::size_t i = 0; i < islands.size(); ++i) Print(islands[i], i + 1 == islands.size());
    std::printf("      ],\n      \"scenery\": [\n");
    for (std::size_t i = 0; i < scenery.size(); ++i) Print(scenery[i], i + 1 == scenery.size());
    std::printf("      ]\n    }\n  ]\n}\n");
}
