#include "map/MapLayout.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "levels/MapArithmetic.h"

static const Registered<MapLayout> registered("MapLayout");

std::span<const IslandPlan> MapLayout::IslandsOf(int mapNumber) const {
    const auto beginOf = [this](int map) {
        const auto* known = MapArithmetic::FindMap(map);
        const std::size_t revealed = std::min(islands.size(), static_cast<std::size_t>(GameConstants::NUM_OF_ISLANDS));
        return known ? std::min(revealed, static_cast<std::size_t>(known->islandsBefore)) : revealed;
    };
    const std::size_t begin = beginOf(mapNumber);
    return {islands.begin() + static_cast<std::ptrdiff_t>(begin), beginOf(mapNumber + 1) - begin};
}

float MapLayout::HeightOf(int mapNumber) const {
    const auto index = static_cast<std::size_t>(mapNumber - 1);
    if (index >= heights.size()) return 0;
    constexpr float roomForTheEnd = 620;
    const auto shown = IslandsOf(mapNumber);
    const float last = shown.empty() ? 0 : shown.back().position.y + shown.back().size.y * 0.5f;
    return std::max(heights[index], last + roomForTheEnd);
}

void MapLayout::Describe(Class<MapLayout>& c) {
    c.Field("heights", &MapLayout::heights);
    c.Field("islands", &MapLayout::islands);
    c.Field("scenery", &MapLayout::scenery);
    c.Field("gate", &MapLayout::gate);
}
