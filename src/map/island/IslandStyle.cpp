/*
 * Builds one fixed table of island looks and hands out its rows by reference. Each row goes
 * through Make, which turns plain numbers and picture names into an IslandStyle. StyleOf picks a
 * row by the numeric value of the look, so the order of the rows is part of the contract.
 */
#include "map/island/IslandStyle.h"

namespace {

constexpr unsigned sand = 0xffe6ae;
constexpr unsigned sandEdge = 0xd9a968;

// The arrays fix how much a row has to give: five colours and three plants, where a plant may be
// named twice to make it more frequent in the list. Without the last argument the style has no
// visitors and the pointer stays null.
IslandStyle Make(std::array<unsigned, 5> colors, const char* pattern, std::array<const char*, 3> plants,
                 const char* visitors = nullptr) {
    const auto hex = [&colors](std::size_t i) { return Color::FromHex(colors[i]); };
    // Filled in by position, so the order here must follow the fields of IslandStyle. The visitors
    // pointer is kept as it is and its text is not copied, which is why it has to be a literal.
    return {hex(0), hex(1), hex(2), hex(3), hex(4), pattern, {plants[0], plants[1], plants[2]}, visitors};
}

}  // namespace

// In the order of IslandLook: upper and lower ground, cliff, beach and its edge.
const IslandStyle& StyleOf(IslandLook look) {
    // Made on the first call and kept until the program ends, so callers may hold on to the
    // reference.
    static const std::array styles{
        Make({0xc6ec78, 0x6fbf4a, 0xb9783f, sand, sandEdge}, "groundTuft", {"palm", "mapBush", "mapFlowers"}),
        Make({0xffd27a, 0xe89a48, 0xa85a34, 0xffe9b8, sandEdge}, "groundRipple", {"mapCactus", "palm", "mapRock"}),
        Make({0x9fe8b4, 0x3fae8c, 0x2f7f78, 0xfff1c9, 0xd8b778}, "groundTuft", {"palm", "mapShell", "mapBush"}),
        Make({0xffcfe4, 0xd988c4, 0x8f4f96, 0xfff0d6, 0xdcae86}, "groundPetals",
             {"mapBlossomTree", "mapFlowers", "mapBush"}),
        Make({0xb98a86, 0x75506a, 0x47304f, 0xe6c8a6, 0xa97f66}, "groundPebbles", {"mapRock", "mapDeadTree", "palm"}),
        Make({0xf4fbff, 0xb4d6f2, 0x6f92c4, 0xe8eefb, 0x9fb4d8}, "groundSparkle", {"mapPine", "mapSnowman", "mapPine"}),
        Make({0x8ed07c, 0x3c8f5c, 0x6e4a34, 0xf3dfa8, 0xbf9560}, "groundTuft", {"mapTree", "mapMushroom", "mapBush"},
             "map/Spider"),
        Make({0xffc9b0, 0xf08a86, 0xa84a68, 0xfff0dc, 0xe0a890}, "groundRipple", {"mapCoral", "mapShell", "palm"}),
        Make({0xe6ec78, 0xa2c23e, 0xa2692f, sand, sandEdge}, "groundTuft",
             {"mapFruitTree", "mapFlowers", "mapFruitTree"}),
        Make({0xb9b6ff, 0x6a68cf, 0x3c3186, 0xdcd6f8, 0x9a8fd0}, "groundSparkle",
             {"mapCrystal", "mapMushroom", "mapRock"}, "map/Bats"),
        Make({0xdcc8ff, 0xa183dc, 0x6b4a9c, 0xfff0d6, 0xd0a890}, "groundPetals",
             {"mapLavender", "mapLavender", "mapBush"}),
        Make({0xa9d8a0, 0x5a9a86, 0x3c5a54, 0xe4dcae, 0xa89a68}, "groundTuft", {"mapReed", "mapPond", "mapMushroom"}),
        Make({0x8c86d8, 0x4c4a9e, 0x2c2468, 0xd8c8e8, 0x9884b8}, "groundSparkle", {"mapLantern", "mapTree", "mapBush"}),
        Make({0xffc46e, 0xe07a4e, 0x94404a, 0xffe6ae, 0xd9a968}, "groundPebbles", {"mapPot", "palm", "mapTent"}),
    };
    // The index is not checked: a new look needs its own row at the same position. A look with the
    // value 6, for example, gets the row with the spider.
    return styles[static_cast<std::size_t>(look)];
}
