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

// The height of each map, found by its number less one. LayOutMap stretches the islands to fill
// it, and main writes it into the layout.
constexpr float heights[] = {21500, 17700, 16025};

// Each island is what its name says (map.island1 and so on), the last six wait for an update.
struct Character {
    IslandLook look;
    const char* landmark;
};
using enum IslandLook;
// Found by island index, counted from 0 through all maps. The length of this table also limits how
// many islands LayOutMap lays out, so a new island needs its entry here.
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

// What stands on a large island lies beside its way: the land follows them all.
struct Way {
    // In the order they are walked: the first is where the way arrives from the island before, the
    // last where it leaves for the next. Small ways have 5 nodes, large ones 15, the long one 25.
    // All places are measured from the middle of the island, with y growing upwards.
    std::vector<Vec2> nodes;
    Vec2 creature;
    // Hill and groves are filled only for large islands; Print leaves them out for the others.
    Vec2 hill = {};
    std::vector<Vec2> groves = {};
};

// The ways over small islands, drawn by hand: from the lower right or left to the top.
const std::vector<Way> smallWays{
    {{{240, -140}, {50, -185}, {-160, -95}, {20, 20}, {-50, 190}}, {225, 20}},
    {{{-60, -195}, {150, -130}, {265, 30}, {80, 70}, {-90, 175}}, {-210, -70}},
    {{{-240, -120}, {-50, -180}, {160, -130}, {90, 50}, {-80, 165}}, {275, 10}},
    {{{60, -200}, {-150, -150}, {-270, 20}, {-80, 60}, {50, 190}}, {190, -75}},
};

// Those over large islands lead up to a hill. Rows that lie 450 apart have the sea between them.
const std::vector<Way> largeWays{
    // row upon row, with a bay between the first two
    {{{-300, -340},
      {-135, -367},
      {30, -340},
      {195, -362},
      {357, -312},
      {472, -197},
      {485, -32},
      {357, 78},
      {192, 40},
      {27, 2},
      {-137, 32},
      {-300, 0},
      {-452, 92},
      {-450, 260},
      {-292, 357}},
     {-110, 330},
     {140, 350},
     {{450, 400}, {-260, 480}, {180, -160}, {-270, 170}, {560, 130}}},
    // a snail
    {{{-97, -520},
      {-290, -450},
      {-430, -315},
      {-500, -130},
      {-495, 65},
      {-420, 250},
      {-275, 385},
      {-85, 445},
      {115, 430},
      {285, 340},
      {395, 190},
      {400, 0},
      {300, -155},
      {130, -235},
      {-60, -225}},
     {225, 10},
     {20, 0},
     {{-390, 420}, {240, 500}, {-590, -30}, {510, 90}, {-250, -250}}},
    // around a lagoon
    {{{-140, -435},
      {20, -450},
      {180, -425},
      {325, -360},
      {445, -255},
      {520, -115},
      {540, 45},
      {500, 195},
      {415, 320},
      {290, 410},
      {145, 455},
      {-10, 465},
      {-165, 455},
      {-315, 410},
      {-450, 330}},
     {-200, -70},
     {-420, -20},
     {{230, 540}, {-250, 560}, {470, -390}, {650, 60}, {-420, -330}}},
    // up a mountain
    {{{-520, -470},
      {-297, -492},
      {-73, -498},
      {151, -477},
      {373, -447},
      {526, -335},
      {366, -203},
      {144, -235},
      {-80, -235},
      {-302, -204},
      {-340, -18},
      {-120, 5},
      {100, -4},
      {290, 70},
      {290, 250}},
     {120, 190},
     {-90, 220},
     {{-390, 200}, {480, -40}, {-480, -330}, {30, -360}, {-200, -110}, {200, -115}}},
    // a crescent
    {{{330, -440},
      {440, -310},
      {505, -160},
      {520, 0},
      {485, 160},
      {405, 300},
      {285, 410},
      {135, 475},
      {-25, 500},
      {-190, 480},
      {-340, 415},
      {-465, 310},
      {-550, 170},
      {-590, 10},
      {-580, -155}},
     {-190, -330},
     {-390, -290},
     {{60, 590}, {-420, 470}, {500, 330}, {610, -230}, {-660, -280}}},
    // a heart
    {{{0, -540},
      {-190, -470},
      {-350, -360},
      {-480, -210},
      {-530, -20},
      {-470, 160},
      {-310, 240},
      {-190, 100},
      {-110, -80},
      {30, -200},
      {200, -240},
      {370, -180},
      {480, -30},
      {500, 160},
      {400, 310}},
     {-90, 300},
     {130, 270},
     {{-330, 0}, {300, 0}, {-130, -300}, {-330, 370}, {200, -390}}},
    // a harbour
    {{{-420, -480},
      {-200, -490},
      {27, -499},
      {249, -490},
      {440, -400},
      {505, -202},
      {500, 23},
      {439, 237},
      {285, 392},
      {65, 440},
      {-159, 435},
      {-369, 351},
      {-493, 176},
      {-430, -20},
      {-240, -80}},
     {250, -90},
     {50, -50},
     {{-300, 480}, {420, 410}, {230, -330}, {610, -90}, {-320, 130}}},
    // two islands that have grown together
    {{{-420, -420},
      {-250, -500},
      {-60, -510},
      {130, -500},
      {310, -460},
      {430, -320},
      {350, -160},
      {170, -130},
      {-10, -130},
      {-130, 10},
      {-270, 110},
      {-430, 170},
      {-520, 310},
      {-410, 450},
      {-220, 460}},
     {330, 310},
     {110, 340},
     {{-330, 310}, {400, 420}, {-200, -310}, {170, -310}, {-60, 560}, {-350, -130}}},
    // up and down, around a bay
    {{{-510, -480},
      {-530, -290},
      {-520, -100},
      {-470, 90},
      {-320, 200},
      {-140, 170},
      {-40, 10},
      {-20, -180},
      {10, -370},
      {150, -490},
      {330, -480},
      {450, -340},
      {480, -150},
      {490, 50},
      {420, 230}},
     {-110, 340},
     {120, 330},
     {{-370, 330}, {530, 340}, {230, -190}, {590, -420}, {230, -30}, {-280, -40}, {-265, -300}}},
    // along a spit of land
    {{{-560, -480},
      {-370, -510},
      {-180, -520},
      {10, -500},
      {200, -470},
      {380, -400},
      {510, -260},
      {550, -80},
      {470, 90},
      {300, 150},
      {120, 110},
      {-60, 90},
      {-240, 80},
      {-410, 150},
      {-480, 320}},
     {80, 300},
     {-160, 340},
     {{330, 320}, {-450, 480}, {390, -100}, {230, -290}, {-530, -370}, {-100, 0}, {-480, -110}}},
    // down the stairs and up again
    {{{480, -490},
      {290, -510},
      {100, -480},
      {-20, -340},
      {-180, -250},
      {-370, -260},
      {-520, -150},
      {-530, 40},
      {-380, 130},
      {-190, 90},
      {0, 60},
      {190, 60},
      {370, 0},
      {520, 110},
      {500, 300}},
     {-60, 350},
     {200, 340},
     {{-340, 310}, {-350, -60}, {240, -310}, {60, -120}, {400, 490}}},
};

// From terrace to terrace: the last island before the sixth map.
const Way longWay{{{-440, -680}, {-220, -730}, {10, -700},   {240, -730},  {450, -660},  {560, -480}, {400, -350},
                   {180, -385},  {-40, -355},  {-260, -390}, {-470, -310}, {-570, -120}, {-410, 20},  {-190, -20},
                   {30, 20},     {250, -15},   {460, 70},    {560, 260},   {400, 400},   {180, 360},  {-40, 400},
                   {-260, 365},  {-470, 440},  {-500, 660},  {-290, 740}},
                  {-60, 640},
                  {200, 690},
                  {{-560, -500}, {60, -545}, {-150, -285}, {390, -180}, {70, 190}, {-300, 85}, {450, 620}}};

// A way, or an island with all that stands on it.
template <class Places, class Move>
Places Moved(Places all, const Move& move) {
    // Works for both types because they name these four members alike. The argument is a copy, so
    // the drawn ways stay as they are. The position and size of an IslandPlan are not touched:
    // whoever moves its contents has to set those.
    for (auto* places : {&all.nodes, &all.groves}) std::ranges::transform(*places, places->begin(), move);
    all.creature = move(all.creature);
    all.hill = move(all.hill);
    return all;
}

// Swaps left and right only, so the way still climbs from bottom to top: a node at (240, -140)
// goes to (-240, -140).
Way Mirrored(const Way& way) {
    return Moved(way, [](Vec2 place) { return Vec2{-place.x, place.y}; });
}

// Wider or narrower and swaying: the same way leads over another land.
Way Bent(const Way& way, Chance& chance) {
    // The order of these draws is part of the result: another draw before or between them would
    // change the island, even with the same seed.
    const float width = chance.Between(0.94f, 1.05f), sway = chance.Between(25, 55);
    const float side = chance.Below(2) == 0 ? -sway : sway;
    // The shift depends on the height alone, so places in the same row move together and keep
    // their order from left to right. With width 1 and side 40, a place at (100, 330) moves to
    // about (140, 330), since the sine of 330 / 210 is almost 1. Heights stay as drawn, which
    // keeps the rows apart.
    return Moved(way, [=](Vec2 place) { return Vec2{place.x * width + side * std::sin(place.y / 210), place.y}; });
}

// Rounded to whole units: (12.4, -7.6) becomes [12, -8].
std::string Pair(Vec2 place) {
    return "[" + std::to_string(std::lround(place.x)) + ", " + std::to_string(std::lround(place.y)) + "]";
}

// Without brackets around the whole, since Print's format brings them; an empty list gives an
// empty string.
std::string Pairs(const std::vector<Vec2>& places) {
    std::string pairs;
    for (const Vec2 place : places) pairs += (pairs.empty() ? "" : ", ") + Pair(place);
    return pairs;
}

// Writes one island as a JSON object. The caller passes what follows it: a comma, or nothing after
// the last of a list.
void Print(const IslandPlan& plan, const char* end) {
    const std::string look(NameOf(plan.look));
    std::printf(
        "        { \"position\": %s, \"size\": %s, \"look\": \"%s\", \"landmark\": \"%s\",\n"
        "          \"coast\": %d, \"creature\": %s, \"nodes\": [%s]",
        Pair(plan.position).c_str(), Pair(plan.size).c_str(), look.c_str(), plan.landmark.Name().c_str(), plan.coast,
        Pair(plan.creature).c_str(), Pairs(plan.nodes).c_str());
    if (plan.IsLarge()) {
        std::printf(",\n          \"hill\": %s, \"groves\": [%s]", Pair(plan.hill).c_str(), Pairs(plan.groves).c_str());
    }
    std::printf(" }%s\n", end);
}

// Gives only what belongs to the island itself; LayOutMap adds height, look, landmark and coast.
// The seed comes from the index, so each run gives the same island, whatever the others look like.
IslandPlan SmallIsland(int island) {
    Chance chance(island + 3);
    IslandPlan plan;
    plan.size = {chance.Between(840, 920), chance.Between(620, 660)};
    // Even islands lie to the right and odd ones to the left, so neighbours change sides and the
    // way swings across the map.
    plan.position.x = (island % 2 == 0 ? 1.0f : -1.0f) * chance.Between(290, 430);
    const Way& drawn = smallWays[static_cast<std::size_t>(island) % smallWays.size()];
    // Four ways, with every third island mirrored, repeat only after twelve islands. Index 4 would
    // take the first way, as 4 % 4 is 0, and mirror it, as 4 % 3 is 1: it begins at (-240, -140).
    const Way way = island % 3 == 1 ? Mirrored(drawn) : drawn;
    plan.nodes = way.nodes;
    plan.creature = way.creature;
    return plan;
}

// Each map has them in another order.
const Way& LargeWayOf(int island) {
    // There are eleven large ways, and no stride shares a factor with 11, so the first eleven
    // places on a map all lead to different ways. Place 3 takes way 3 on the first map, 12 % 11 =
    // 1 on the second and 21 % 11 = 10 on the third. If ways are added, check the strides against
    // the new count.
    constexpr int strides[] = {1, 4, 7};
    const int map = MapArithmetic::GetMapForLevelIndex(MapArithmetic::GetStartLevelIndexOfIsland(island));
    // Counts all islands of the map, small ones too, so small islands between them skip some ways.
    const int place = island - MapArithmetic::GetIslandsBeforeMap(map);
    return largeWays[static_cast<std::size_t>(place * strides[map - 1]) % largeWays.size()];
}

// Its size is that of the land which follows its way; its middle lies in the middle of that.
IslandPlan LargeIsland(int island, const Way& drawn) {
    // Another offset than for small islands. The way is bent first and then perhaps mirrored, with
    // all draws from this one seed.
    Chance chance(island + 31);
    const Way bent = Bent(drawn, chance);
    const Way way = chance.Below(2) == 0 ? bent : Mirrored(bent);
    IslandPlan plan;
    plan.coast = island + 1;
    plan.nodes = way.nodes;
    plan.creature = way.creature;
    plan.hill = way.hill;
    plan.groves = way.groves;
    // The coast is made from the plan as it is now, so its number, way, hill and groves have to be
    // filled in before.
    const Rect bounds = BoundsOf(MakeCoast(plan));
    // Moves everything by the same amount, so that the land's middle becomes the origin. LayOutMap
    // and MakeScenery rely on this: they take half the size to each side of the position as the
    // island's bounds.
    plan = Moved(plan, [&bounds](Vec2 place) { return place - bounds.Center(); });
    plan.size = bounds.Size();
    // Only a little aside, against 290 to 430 for small islands, as these lands are much wider.
    plan.position.x = island % 2 == 0 ? 60 : -60;
    return plan;
}

// Doesn't pass through LayOutMap, so look and landmark are set here. They come from the table
// entry of the island that MapArithmetic names as the drawn one. Its height on the map is not set.
IslandPlan LongIsland() {
    IslandPlan plan = LargeIsland(MapArithmetic::LONG_ISLAND, longWay);
    const Character& character = characters[MapArithmetic::GetDrawnIsland(MapArithmetic::LONG_ISLAND)];
    plan.look = character.look;
    plan.landmark = character.landmark;
    return plan;
}

// Stacks the islands of one map from bottom to top. "foot" is the lower edge of the next island;
// once all are placed, the heights are stretched to fill the map.
std::vector<IslandPlan> LayOutMap(int mapNumber) {
    constexpr float fromSmallToNext = 625, belowLarge = 170, landmark = 400;
    const int first = MapArithmetic::GetIslandsBeforeMap(mapNumber);
    // The table of characters may end before the last map is full; islands without an entry are
    // not laid out.
    const int end = std::min<int>(std::size(characters), MapArithmetic::GetIslandsBeforeMap(mapNumber + 1));
    std::vector<IslandPlan> plans;
    float foot = 330;
    for (int island = first; island < end; ++island) {
        // Five levels make an island small, which matches the five nodes of the small ways.
        const bool isSmall = MapArithmetic::GetNumberOfLevelsOnIsland(island) == 5;
        IslandPlan plan = isSmall ? SmallIsland(island) : LargeIsland(island, LargeWayOf(island));
        // After a small island, foot has moved by 625 only, while that island may be 660 high.
        // Small neighbours lie on opposite sides, but a large one fills the middle and needs this
        // additional gap.
        if (!isSmall && !plans.empty() && !plans.back().IsLarge()) foot += belowLarge;
        plan.position.y = foot + plan.size.y * 0.5f;
        // The landmark stands on the hill and may rise above the land. With a size of 1000 and the
        // hill 350 above the middle, 500 + 350 + 400 = 1250 counts instead of 1000, and the next
        // foot comes 1420 higher.
        const float height = std::max(plan.size.y, plan.size.y * 0.5f + plan.hill.y + landmark);
        foot += isSmall ? fromSmallToNext : height + belowLarge;
        plan.look = characters[island].look;
        plan.landmark = characters[island].landmark;
        plan.coast = island + 1;
        plans.push_back(plan);
    }
    // Spread over the whole height, room for the sky above the last one. Those to come follow at the same distance.
    const int shown = std::min(end, GameConstants::NUM_OF_ISLANDS) - first;
    // Needs at least one shown island on the map. The stretch is worked out before the loop below,
    // which also moves this island.
    const IslandPlan& last = plans[static_cast<std::size_t>(shown) - 1];
    // 620 units stay free for the sky. On a map 21500 high, a last island with its top at 18000
    // gives 20880 / 18000 = 1.16.
    const float stretch = (heights[mapNumber - 1] - 620) / (last.position.y + last.size.y * 0.5f);
    // Only the middles move, the islands keep their size, so the gaps between them grow. A map
    // that is already too full is not squeezed, since that would push islands into each other.
    for (IslandPlan& plan : plans) plan.position.y *= std::max(1.0f, stretch);
    return plans;
}

// Where the sea is empty, also beyond the edges that the farthest view still shows.
std::vector<Scenery> MakeScenery(const std::vector<IslandPlan>& islands, int mapNumber) {
    struct Kind {
        const char* image;
        // How far the islands' bounds have to stay from the middle of the picture.
        float room;
    };
    // Images named twice are drawn twice as often.
    constexpr Kind kinds[] = {{"seaIslet", 190}, {"seaRocks", 130}, {"seaReef", 150},   {"seaShip", 170},
                              {"seaWhale", 180}, {"seaReef", 150},  {"seaIslet", 190},  {"seaDolphin", 130},
                              {"seaRocks", 130}, {"seaBottle", 80}, {"seaIceberg", 150}};
    // A seed for each map: the same islands give the same scenery again.
    Chance chance(mapNumber * 1000);
    std::vector<Scenery> scenery;
    const float end = islands.back().position.y + islands.back().size.y * 0.5f;
    // Tries places at random and keeps those that pass all tests. How many things end up in the
    // sea depends on the room there, not on a fixed count.
    for (int attempt = 0; attempt < 3000; ++attempt) {
        const Kind& kind = kinds[chance.Below(static_cast<int>(std::size(kinds)))];
        const Vec2 place{chance.Between(-1700, 1700), chance.Between(150, end)};
        // Compares with the island's bounds, widened by the room on each side; being outside in
        // one direction is enough. For an island of 900 by 640 and a whale, the reach is 630 by
        // 500, so a place 650 to the side passes at any height.
        const auto isIslandFar = [&](const IslandPlan& island) {
            const Vec2 away = place - island.position;
            const Vec2 reach = island.size * 0.5f + Vec2{kind.room, kind.room};
            return std::abs(away.x) > reach.x || std::abs(away.y) > reach.y;
        };
        // Keeps the stretch of sea between the end of one island's way and the start of the next
        // one's free. It finds the next island by address, so it must be given an element of
        // "islands" itself, not a copy.
        const auto isWayFar = [&](const IslandPlan& island) {
            const auto next = &island + 1;
            if (next == islands.data() + islands.size()) return true;
            const Vec2 from = island.position + island.nodes.back();
            const Vec2 to = next->position + next->nodes.front();
            // Tests points a tenth of the way apart, each with 60 more than the thing's own room.
            for (float share = 0; share <= 1; share += 0.1f) {
                if ((Lerp(from, to, share) - place).Length() < kind.room + 60) return false;
            }
            return true;
        };
        // The same image may come again only 1700 away, so that no two alike are seen close
        // together; different ones need 480.
        const auto isOtherFar = [&](const Scenery& other) {
            const bool isSame = other.image.Name() == kind.image;
            return (place - other.position).Length() > (isSame ? 1700.0f : 480.0f);
        };
        if (!std::ranges::all_of(islands, isWayFar)) continue;
        if (!std::ranges::all_of(islands, isIslandFar) || !std::ranges::all_of(scenery, isOtherFar)) continue;
        // Drawn only for places that are kept. Any change to the tests therefore shifts all later
        // draws and gives the rest of the map other scenery.
        const float side = chance.Below(2) == 0 ? -1 : 1;
        scenery.push_back({kind.image, place, side * chance.Between(0.85f, 1.15f)});
    }
    // From bottom to top, as the places were found in random order.
    std::ranges::sort(scenery, {}, [](const Scenery& thing) { return thing.position.y; });
    return scenery;
}

// One list for each map. JSON allows no comma after the last element, neither for the things in it
// nor for the lists.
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
    // The islands of all maps go into one list, counted through, while the scenery stays apart for
    // each map. Island positions start again from the bottom of each map.
    for (int map = 1; map <= GameConstants::NUMBER_OF_MAPS; ++map) {
        const std::vector<IslandPlan> plans = LayOutMap(map);
        islands.insert(islands.end(), plans.begin(), plans.end());
        scenery.push_back(MakeScenery(plans, map));
    }
    // The gate stands halfway between the last node of the eighth island and the first node of the
    // ninth, counted from the start of the list. Changing either island's way or place moves it.
    const IslandPlan& before = islands[7];
    const IslandPlan& after = islands[8];
    const Vec2 gate = (before.position + before.nodes.back() + after.position + after.nodes.front()) * 0.5f;
    std::printf(
        "{\n  \"name\": \"layout\",\n  \"components\": [\n    {\n      \"type\": \"MapLayout\",\n"
        "      \"heights\": [%.0f, %.0f, %.0f],\n      \"gate\": %s,\n      \"islands\": [\n",
        heights[0], heights[1], heights[2], Pair(gate).c_str());
    for (std::size_t i = 0; i < islands.size(); ++i) Print(islands[i], i + 1 == islands.size() ? "" : ",");
    std::printf("      ],\n      \"longIsland\":\n");
    // Stands under its own key, not among the islands, so it doesn't shift their indices.
    Print(LongIsland(), ",");
    std::printf("      \"scenery\": [\n");
    for (std::size_t i = 0; i < scenery.size(); ++i) Print(scenery[i], i + 1 == scenery.size());
    std::printf("      ]\n    }\n  ]\n}\n");
}
