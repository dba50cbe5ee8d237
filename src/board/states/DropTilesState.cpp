/*
 * Settles the whole board in OnEnter and then only waits. Tiles already there move first, then
 * buffer cells send new ones in rounds until the open columns are filled or no further tile can
 * come. The grid takes the final positions at once, while the listener gets path, delay and
 * duration to show the fall. The latest landing time is shared by all falls and decides when
 * OnUpdate lets the machine go on.
 */
#include "board/states/DropTilesState.h"

#include <algorithm>
#include <cmath>

#include "board/TilePuzzleController.h"

namespace {

constexpr double swaySeconds = 0.2;       // after landing
constexpr double cageArrivalSeconds = 2;  // lowered onto the board before its door opens
constexpr int rowsBelowSpawn = 8;

}  // namespace

void DropTilesState::OnEnter() {
    dropDelay = 0;
    // If nothing falls, this stays the current tick and the first update already moves on.
    landedTick = level.Now();
    fallingTiles.clear();
    level.isSwipingEnabled = false;

    // Each tile settles on the board as the earlier ones left it, so the order of the cells shapes
    // the result.
    for (PlaceHolder& cell : level.grid.All()) DropTile(cell);
    // Looked up only now, because the falls above change which cells are empty.
    UpdateBufferRefillableRecipients();
    while (!IsRefillingComplete() && RefillBuffer()) dropDelay += level.start.settings.DropDelayIncrement;
    // ProcessTilesState reads this count: above 0 it asks for another drop pass, even without a
    // match.
    level.tilesJustDroppedCount = static_cast<int>(fallingTiles.size());
}

void DropTilesState::OnUpdate() {
    if (level.Now() < landedTick) return;
    for (Tile* tile : fallingTiles) tile->isSpawnedJustNow = false;
    fallingTiles.clear();
    level.SetTransition(TilePuzzleTransition::DroppedTiles);
}

// A tile that stays also leaves its cell and comes back: it counts as the latest to arrive there.
void DropTilesState::DropTile(PlaceHolder& cell) {
    // A chained tile keeps its cell, and neither falls nor counts as newly arrived.
    if (cell.isChained || !cell.tile) return;
    Tile& tile = *cell.tile;
    const Path path = EvaluatePath(cell);
    PlaceHolder& last = path.length ? level.grid.GetPlaceHolder(path.Nodes().back()) : cell;
    level.grid.UnSetTile(cell);
    level.grid.SetTile(last, tile);
    if (path.length) {
        const int delayTicks = level.Ticks(dropDelay);
        const int fallTicks = FallTicks(cell.gridCoord, path.Nodes(), tile.IsCage());
        // The wait covers the slowest tile: delay, fall and sway are added up, and the largest sum
        // is kept.
        landedTick = std::max(landedTick, level.Now() + delayTicks + fallTicks + level.Ticks(swaySeconds));
        fallingTiles.push_back(&tile);
        level.listener.TileFalls(tile, {path.Nodes(), delayTicks, fallTicks});
    }
    if (tile.IsCage() && level.grid.CanDropToBottom(last.gridCoord)) level.FreeCage(tile, TileExit::FreedByFall);
}

// Each step goes down at least one row, so a start in row 9 gives at most the 9 nodes that a Path
// holds. A longer way down needs a larger array.
DropTilesState::Path DropTilesState::EvaluatePath(const PlaceHolder& cell) const {
    Path path;
    GridVector at = cell.gridCoord;
    while (at.y > 0) {
        const PlaceHolder* next = GetNextPathNode(at + GridVector{0, -1});
        if (!next) break;
        at = next->gridCoord;
        path.nodes[path.length++] = at;
    }
    return path;
}

// The cell of row v.y that a tile above v moves into: straight down first, then to the left, then to the right.
const PlaceHolder* DropTilesState::GetNextPathNode(GridVector v) const {
    constexpr int straightDownPenalty = -2;
    const PuzzleGrid& grid = level.grid;
    const PlaceHolder* best = nullptr;
    int bestScore = 0;
    for (int x = v.x - 1; x <= v.x + 1; ++x) {
        if (x < 0 || x >= PuzzleGrid::columns) continue;
        const PlaceHolder& cell = grid.GetPlaceHolder({x, v.y});
        int penalty = 0;
        if (x == v.x) {
            // The search goes on below a gap: from row 6 with an offset of 2 it looks at row 4. An
            // occupied landing cell there ends the whole search, sideways too. If nothing is found
            // below, the cell itself is scored like its neighbours.
            if (cell.pathSearchOffset > 0) {
                const GridVector belowGap{x, v.y - cell.pathSearchOffset};
                const PlaceHolder* landing = grid.GetTilePlaceHolder(belowGap);
                if (landing && landing->isOccupied) return nullptr;
                if (const PlaceHolder* found = GetNextPathNode(belowGap)) return found;
            }
            penalty = straightDownPenalty;
        }
        const int score = cell.GetMovementScore(penalty);
        // The lowest score wins. On a tie the earlier cell stays, which puts left before right.
        if (best && score >= bestScore) continue;
        best = &cell;
        bestScore = score;
    }
    return bestScore <= 0 ? best : nullptr;
}

// The speed grows by one step each tick, over the whole path; at each node the tile is put exactly on it.
// Steps are counted in whole numbers: sums of fractions differ in their last digit from processor to processor.
int DropTilesState::FallTicks(GridVector from, std::span<const GridVector> path, bool isCage) const {
    // At least 1, since the loop below would never end with an acceleration of 0.
    const double acceleration = std::max(1.0f, level.start.settings.TileAcceleration);
    const int ticksPerSecond = level.Ticks(1);
    int ticks = 0;
    for (GridVector node : path) {
        const GridVector way{node.x - from.x, node.y - from.y};
        const double length = std::sqrt(way.x * way.x + way.y * way.y) * PuzzleGrid::tileWidth;
        // The steps start anew at each node while ticks runs on, which carries the speed over.
        // With acceleration 100, 50 ticks per second and two stretches of length 1, each needs 25
        // steps: 1 + ... + 7 = 28 takes 7 ticks, then 8 + 9 + 10 = 27 takes 3 more.
        int steps = 0;
        while (steps * acceleration < length * (ticksPerSecond * ticksPerSecond)) steps += ++ticks;
        from = node;
    }
    return isCage ? ticks + BounceTicks(ticks * acceleration / ticksPerSecond) : ticks;
}

int DropTilesState::BounceTicks(double speed) const {
    const LevelSettings& settings = level.start.settings;
    double seconds = 0;
    for (int bounce = 0; bounce < settings.TileBounces; ++bounce) {
        speed *= settings.TileBounceDecay;
        // Up and down again take twice speed / acceleration. Landing at 10 with decay 0.5 and
        // acceleration 10, two bounces last 1 + 0.5 seconds.
        seconds += 2 * speed / settings.TileAcceleration;
    }
    return level.Ticks(seconds);
}

void DropTilesState::UpdateBufferRefillableRecipients() {
    refillablePlaceHolders.clear();
    for (const PlaceHolder& spawn : level.grid.All()) {
        if (!spawn.IsBuffer()) continue;
        for (int i = 1; i <= rowsBelowSpawn && spawn.gridCoord.y - i >= 0; ++i) {
            PlaceHolder& cell = level.grid.GetPlaceHolder(spawn.gridCoord + GridVector{0, -i});
            if (cell.holderType == PlaceHolderType::PassThrough || cell.IsBuffer()) continue;
            // The first cell that is neither a gap nor a buffer decides for the column: if it is
            // filled or cannot hold a tile, nothing is refilled there.
            if (cell.holderType == PlaceHolderType::InteractableTile && !cell.tile)
                refillablePlaceHolders.push_back(&cell);
            break;
        }
    }
}

bool DropTilesState::IsRefillingComplete() const {
    return std::ranges::all_of(refillablePlaceHolders, &PlaceHolder::isOccupied);
}

bool DropTilesState::RefillBuffer() {
    bool anyCame = false;
    for (PlaceHolder& spawn : level.grid.All()) {
        // Row 0 has no cell below it to look at.
        if (!spawn.IsBuffer() || spawn.isOccupied || spawn.gridCoord.y == 0) continue;
        const PlaceHolder& below = level.grid.GetPlaceHolder(spawn.gridCoord + GridVector{0, -1});
        const bool isGap = below.holderType == PlaceHolderType::PassThrough;
        if (isGap || (below.GetMovementScore(0) < 10 && !below.tile)) anyCame |= CreateBufferedTile(spawn);
    }
    return anyCame;
}

bool DropTilesState::CreateBufferedTile(PlaceHolder& spawn) {
    // Asked before the tile is made, so that none is created that could not leave its buffer cell.
    if (!EvaluatePath(spawn).length) return false;
    const Tile& tile = level.Refill(spawn);
    // New tiles come one after another: with an increment of 0.1 the first round starts at 0.1,
    // 0.2 and 0.3, and the next at 0.5, as OnEnter adds one between rounds.
    dropDelay += level.start.settings.DropDelayIncrement;
    if (tile.IsCage()) landedTick = std::max(landedTick, level.Now() + level.Ticks(cageArrivalSeconds) + 1);
    DropTile(spawn);
    return true;
}
