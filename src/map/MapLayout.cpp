#include "map/MapLayout.h"

#include <algorithm>

#include "levels/MapArithmetic.h"

static const Registered<MapLayout> registered("MapLayout");

std::span<const IslandPlan> MapLayout::IslandsOf(int mapNumber) const {
    const auto beginOf = [this](int map) {
        const auto* known = MapArithmetic::FindMap(map);
        return known ? std::min(islands.size(), static_cast<std::size_t>(known->islandsBefore)) : islands.size();
    };
    const std::size_t begin = beginOf(mapNumber);
    return {islands.begin() + static_cast<std::ptrdiff_t>(begin), beginOf(mapNumber + 1) - begin};
}

float MapLayout::HeightOf(int mapNumber) const {
    const auto index = static_cast<std::size_t>(mapNumber - 1);
    return index < heights.size() ? heights[index] : 0;
}

void MapLayout::Describe(Class<MapLayout>& c) {
    c.Field("heights", &MapLayout::heights);
    c.Field("islands", &MapLayout::islands);
    c.Field("gate", &MapLayout::gate);
}
