/*
 * Turns the cells of a board into lines of text and back, with one table of signs for both
 * directions. Read takes the lines from the last to the first, so that its cells come row by row
 * from the bottom, and gives nothing as soon as a length or a sign does not fit. Draw fills in the
 * lines and then reads its own drawing back, to learn whether anything was lost.
 */
#include "levels/BoardDrawing.h"

#include <algorithm>

namespace {

struct Sign {
    char sign;
    PlaceHolderType kind;
    bool isChained = false;
};
constexpr Sign signs[] = {{'v', PlaceHolderType::TileSpawner},
                          {'o', PlaceHolderType::InteractableTile},
                          {'=', PlaceHolderType::InteractableTile, true},
                          {'|', PlaceHolderType::PassThrough},
                          {'.', PlaceHolderType::InvisibleBlocker},
                          {'#', PlaceHolderType::Blocker}};

bool ReadCell(char sign, PlaceHolderInfo& cell) {
    if (sign >= '1' && sign <= '9') {
        cell.placeHolderType = PlaceHolderType::Blocker;
        cell.blockerTierOverride = sign - '0';
        return true;
    }
    auto known = std::ranges::find(signs, sign, &Sign::sign);
    if (known == std::end(signs)) return false;
    cell.placeHolderType = known->kind;
    cell.isChained = known->isChained;
    return true;
}

char SignOf(const PlaceHolderInfo& cell) {
    // A tier above 9 is drawn as 9 and a cell that fits no sign as '?'. Neither reads back as the
    // same cell, so Draw gives nothing for them.
    if (cell.blockerTierOverride > 0) return static_cast<char>('0' + std::min(cell.blockerTierOverride, 9));
    auto fitting = std::ranges::find_if(signs, [&cell](const Sign& sign) {
        return sign.kind == cell.placeHolderType && sign.isChained == cell.isChained;
    });
    return fitting == std::end(signs) ? '?' : fitting->sign;
}

}  // namespace

namespace BoardDrawing {

std::optional<std::vector<PlaceHolderInfo>> Read(const std::vector<std::string>& lines) {
    constexpr int lineCount = LevelTemplate::rows + 1;
    if (lines.size() != lineCount) return {};
    std::vector<PlaceHolderInfo> cells;
    for (int y = 0; y < lineCount; ++y) {
        const std::string& line = lines[lineCount - 1 - y];
        if (line.size() != LevelTemplate::columns) return {};
        for (int x = 0; x < LevelTemplate::columns; ++x) {
            PlaceHolderInfo& cell = cells.emplace_back();
            cell.coordinates = {x, y};
            if (!ReadCell(line[x], cell)) return {};
        }
    }
    return cells;
}

std::optional<std::vector<std::string>> Draw(const std::vector<PlaceHolderInfo>& cells) {
    if (cells.size() != LevelTemplate::cells) return {};
    std::vector<std::string> lines(LevelTemplate::rows + 1, std::string(LevelTemplate::columns, ' '));
    for (int i = 0; i < LevelTemplate::cells; ++i) {
        // Goes by the place in the list, not by the coordinates: i = 0 is the first sign of the
        // last line. Cells in another order fail the comparison below.
        lines[LevelTemplate::rows - i / LevelTemplate::columns][i % LevelTemplate::columns] = SignOf(cells[i]);
    }
    return Read(lines) == cells ? std::optional(lines) : std::nullopt;
}

}  // namespace BoardDrawing
