#include "map/MapLayout.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "levels/MapArithmetic.h"

static const Registered<MapLayout> registered("MapLayout");

std::span<const IslandPlan> MapLayout::IslandsOf(int mapNumber) const {
    const auto beginOf = [](int map) {
        const auto* known = MapArithmetic::FindMap(map);
        return known ? std::min(GameConstants::NUM_OF_ISLANDS, known->islandsBefore) : GameConstants::NUM_OF_ISLANDS;
    };
    const int begin = beginOf(mapNumber);
    const auto first = static_cast<std::size_t>(MapArithmetic::GetDrawnIsland(begin));
    const std::span drawn = std::span(islands).subspan(std::min(first, islands.size()));
    return drawn.first(std::min<std::size_t>(drawn.size(), beginOf(mapNumber + 1) - begin));
}

float MapLayout::HeightOf(int mapNumber) const {
    const auto index = static_cast<std::size_t>(mapNumber - 1);
    constexpr float roomForTheEnd = 620;
    const auto shown = IslandsOf(mapNumber);
    const float last = shown.empty() ? 0 : shown.back().position.y + shown.back().size.y * 0.5f;
    return std::max(index < heights.size() ? heights[index] : 0, last + roomForTheEnd);
}

void MapLayout::Describe(Class<MapLayout>& c) {
    c.Field("heights", &MapLayout::heights);
    c.Field("islands", &MapLayout::islands);
    c.Field("scenery", &MapLayout::scenery);
    c.Field("gate", &MapLayout::gate);
}
