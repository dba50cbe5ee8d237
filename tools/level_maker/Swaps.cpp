/*
 * Weighs the swaps of neighbouring cells on a board and returns those with a gain above zero. The
 * board is read once into arrays of tiles, colours and worths; each swap is then tried on the
 * colours alone, so the game itself stays untouched. The runs that a swap makes are added up by
 * what they remove and which specials they leave, with more for what unmet objectives ask for. The
 * finder keeps references into the written game, which has to outlive it and stay unchanged during
 * the search.
 */
#include "Swaps.h"

#include <algorithm>
#include <array>

#include "board/WrittenGame.h"

namespace {

using Type = LevelObjectiveType;

class SwapFinder {
  public:
    explicit SwapFinder(const WrittenGame& ownWritten) : written(ownWritten) { ReadBoard(); }

    std::vector<SwapChoice> Find() {
        std::vector<SwapChoice> swaps;
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 8; ++x) {
                // Two directions are enough: each pair of neighbours is met once, from the cell
                // with the smaller x or y.
                for (GridVector direction : {GridVector{1, 0}, GridVector{0, 1}}) {
                    const double gain = GainOf({x, y}, direction);
                    if (gain > 0) swaps.push_back(FromColouredTile({{x, y}, direction, gain}));
                }
            }
        }
        return swaps;
    }

  private:
    // A touch on a letter would select it.
    SwapChoice FromColouredTile(SwapChoice swap) const {
        // Two letters gain nothing, so the other end is never a letter. A letter at (3,4) with
        // direction (1,0) becomes a start at (4,4) with direction (-1,0), which is the same swap.
        if (!tiles[swap.from.x][swap.from.y]->IsLetter()) return swap;
        return {swap.from + swap.direction, {-swap.direction.x, -swap.direction.y}, swap.gain};
    }

    void ReadBoard() {
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 8; ++x) {
                const Tile* tile = game.grid.GetTile({x, y});
                const bool isChained = game.grid.GetPlaceHolder({x, y}).isChained;
                // Null keeps a chained cell from being swapped, but its colour is still noted
                // below: it can be part of a run that another swap completes.
                tiles[x][y] = isChained ? nullptr : tile;
                colours[x][y] = tile && !tile->IsLetter() ? static_cast<int>(tile->tileColor) : none;
            }
        }
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            if (progress.IsMet() || progress.objective->type != Type::RemoveColouredTiles) continue;
            worthOfColour[static_cast<size_t>(progress.objective->tileColor)] += 2;
        }
        const bool hasCage = HasCage(written);
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 8; ++x) worths[x][y] = WorthOfTile({x, y}, hasCage);
        }
    }

    double GainOf(GridVector from, GridVector direction) {
        const GridVector to = from + direction;
        if (to.x > 7 || to.y > 7) return 0;
        const Tile* a = tiles[from.x][from.y];
        const Tile* b = tiles[to.x][to.y];
        if (!a || !b || (a->IsLetter() && b->IsLetter())) return 0;
        // Super bombs and pairs of specials count without a run, so they are settled before any
        // colours are tried.
        if (a->tileMode == TileMode::SuperBomb || b->tileMode == TileMode::SuperBomb)
            return a->IsCage() || b->IsCage() ? 0 : 14;
        if (a->IsSpecial() && b->IsSpecial()) {
            return 9 + WorthOfSpecial(a->tileMode, a->tileColor) + WorthOfSpecial(b->tileMode, b->tileColor);
        }

        // Tried in place and taken back after counting; otherwise the next swaps would be weighed
        // on a changed board.
        std::swap(colours[from.x][from.y], colours[to.x][to.y]);
        double gain = GainAt(from) + GainAt(to);
        std::swap(colours[from.x][from.y], colours[to.x][to.y]);
        // The cage comes from the larger y and moves to the smaller one. This adds 6, but only to
        // a swap that already makes a run.
        if (gain > 0 && direction.y > 0 && b->IsCage()) gain += 2 * gainOfHelp;
        return gain;
    }

    // Runs through a cell, by what they remove and what they leave.
    double GainAt(GridVector cell) {
        double gain = 0;
        int runs = 0;
        // For a letter this is no real colour, but IsSame then refuses even the cell itself, the
        // length stays 0 and the value is not used.
        const auto colour = static_cast<TileColor>(colours[cell.x][cell.y]);
        for (GridVector along : {GridVector{1, 0}, GridVector{0, 1}}) {
            GridVector start = cell;
            while (IsSame(cell, {start.x - along.x, start.y - along.y})) start = {start.x - along.x, start.y - along.y};
            int length = 0;
            double worth = 0;
            for (GridVector place = start; IsSame(cell, place); place = place + along, ++length)
                worth += WorthOf(place);
            if (length < 3) continue;
            ++runs;
            gain += worth;
            // Four plain tiles worth 1 each give 4 + 4 = 8. With one open goal to remove their
            // colour each is worth 3, which gives 16.
            if (length == 4) gain += 4 + WorthOfSpecial(TileMode::Striped, colour);
            if (length > 4) gain += 10 + WorthOfSpecial(TileMode::SuperBomb, colour);
        }
        // Both runs cross in this cell, so its worth is counted twice: two plain runs of three
        // give 3 + 3 + 4 = 10.
        if (runs == 2) gain += 4 + WorthOfSpecial(TileMode::Bomb, colour);
        return gain;
    }

    // More where an objective asks to set one off.
    double WorthOfSpecial(TileMode mode, TileColor colour) const {
        for (const ObjectiveProgress& progress : game.progress.objectives.All()) {
            const LevelObjective& objective = *progress.objective;
            if (progress.IsMet()) continue;
            // Stands before the comparison of colours, because a super bomb serves its objective
            // whatever its colour.
            if (mode == TileMode::SuperBomb && objective.type == Type::ActivateGemTiles) return 12;
            if (colour != objective.tileColor) continue;
            if (mode == TileMode::Striped && objective.type == Type::ActivateStreamTiles) return 12;
            if (mode == TileMode::Bomb && objective.type == Type::ActivateBombTiles) return 12;
        }
        return 0;
    }

    bool IsSame(GridVector a, GridVector b) const {
        if (b.x < 0 || b.y < 0 || b.x > 7 || b.y > 7) return false;
        const int colour = colours[a.x][a.y];
        return colour >= 0 && colour <= static_cast<int>(TileColor::Pink) && colour == colours[b.x][b.y];
    }

    double WorthOf(GridVector place) const {
        // Only for places that IsSame has accepted: the colour is an index here, and a letter or
        // an empty cell has -1.
        return worths[place.x][place.y] + worthOfColour[colours[place.x][place.y]];
    }

    double WorthOfTile(GridVector place, bool hasCage) const {
        double worth = 1 + WorthOfNeighbours(place);
        const Tile* tile = tiles[place.x][place.y];
        if (tile && tile->IsSpecial()) worth += 4 + WorthOfSpecial(tile->tileMode, tile->tileColor);
        if (hasCage) worth += 2 * written.HelpsCage(place);
        return worth;
    }

    // A match breaks the crates beside it, and frees the letters that hang in chains.
    double WorthOfNeighbours(GridVector place) const {
        double worth = 0;
        for (GridVector step : {GridVector{1, 0}, GridVector{-1, 0}, GridVector{0, 1}, GridVector{0, -1}}) {
            const GridVector beside = place + step;
            if (!PuzzleGrid::IsOnBoard(beside)) continue;
            const PlaceHolder& cell = game.grid.GetPlaceHolder(beside);
            if (cell.tiersLeft > 0) worth += 0.5;
            if (cell.isChained && cell.tile && cell.tile->IsLetter()) worth += 1.5;
        }
        return worth;
    }

    static constexpr int none = -1;

    const WrittenGame& written;
    const TilePuzzleController& game = written.level;
    std::array<std::array<const Tile*, 8>, 8> tiles{};
    std::array<std::array<int, 8>, 8> colours{};
    std::array<std::array<double, 8>, 8> worths{};
    std::array<double, 8> worthOfColour{};
};

}  // namespace

std::vector<SwapChoice> FindSwaps(const WrittenGame& written) { return SwapFinder(written).Find(); }

// Looks at the cells themselves and not at the finder's tiles, so a chained cage counts too.
bool HasCage(const WrittenGame& written) {
    return std::ranges::any_of(written.level.grid.Board(),
                               [](const PlaceHolder& cell) { return cell.tile && cell.tile->IsCage(); });
}
