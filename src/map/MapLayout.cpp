/*
 * Picks from the one table of islands those that belong to a map, and works out from them how high
 * the map must be. Island numbers go through MapArithmetic::GetDrawnIsland before they index the
 * table.
 */
#include "map/MapLayout.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "levels/MapArithmetic.h"

REGISTER(MapLayout);

std::vector<IslandPlan> MapLayout::IslandsOf(int mapNumber) const {
    const auto beginOf = [](int map) {
        const auto* known = MapArithmetic::FindMap(map);
        // An unknown map begins at the end of all islands: it has none itself, and the map before
        // it runs up to that end.
        return known ? std::min(GameConstants::NUM_OF_ISLANDS, known->islandsBefore) : GameConstants::NUM_OF_ISLANDS;
    };
    std::vector<IslandPlan> plans;
    for (int island = beginOf(mapNumber); island < beginOf(mapNumber + 1); ++island) {
        const auto drawn = static_cast<std::size_t>(MapArithmetic::GetDrawnIsland(island));
        if (drawn >= islands.size()) break;
        plans.push_back(islands[drawn]);
        if (island != MapArithmetic::LONG_ISLAND) continue;
        // The long island keeps the foot of the one it replaces: with a middle at 1000 and a
        // height of 400 the foot is 800, so a height of 600 moves the middle to 1100.
        const float foot = plans.back().position.y - plans.back().size.y * 0.5f;
        plans.back() = longIsland;
        plans.back().position.y = foot + longIsland.size.y * 0.5f;
    }
    return plans;
}

int MapLayout::MostIslands() const {
    constexpr int lastMap = 6;
    const int first = MapArithmetic::GetIslandsBeforeMap(lastMap);
    // The table's entries from the first island of that map on count one each, added to the
    // islands before it.
    return first + static_cast<int>(std::ssize(islands)) - MapArithmetic::GetDrawnIsland(first);
}

float MapLayout::HeightOf(int mapNumber) const {
    const auto index = static_cast<std::size_t>(mapNumber - 1);
    constexpr float roomForTheEnd = 620;
    const auto shown = IslandsOf(mapNumber);
    const float last = shown.empty() ? 0 : shown.back().position.y + shown.back().size.y * 0.5f;
    // An island that reaches up to 3000 asks for 3620, even if the table says less; a map without
    // an entry counts as 0 there.
    return std::max(index < heights.size() ? heights[index] : 0, last + roomForTheEnd);
}

void MapLayout::Describe(Class<MapLayout>& c) {
    c.Field("heights", &MapLayout::heights);
    c.Field("islands", &MapLayout::islands);
    c.Field("longIsland", &MapLayout::longIsland);
    c.Field("scenery", &MapLayout::scenery);
    c.Field("gate", &MapLayout::gate);
}
