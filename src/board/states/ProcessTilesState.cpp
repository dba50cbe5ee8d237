/*
 * Turns the matches on the board into removals and new special tiles, all within OnEnter. What
 * shall be created is first collected in a list, so that crossings, long matches and plain matches
 * can settle which special tile a cell gets. The new tiles are made only after the matched ones
 * have been removed. The outcome then sends the board either into another drop or on to the game
 * check.
 */
#include "board/states/ProcessTilesState.h"

#include <algorithm>

#include "board/TilePuzzleController.h"

namespace {

constexpr int plainLength = 3;
constexpr int stripeLength = 4;

PlaceHolder* GetRecentTilePlaceHolder(const Match& match) {
    PlaceHolder* recent = nullptr;
    for (PlaceHolder* cell : match.Cells()) {
        // Only a value above 0 counts, so a match without any recent change gives null. On a tie
        // the first cell stays.
        if (cell->recentChange > (recent ? recent->recentChange : 0)) recent = cell;
    }
    return recent;
}

// Halfway between the first and last cell: a row over columns 2 to 5 has its pivot at 3.5.
Vec2 GetMatchPivot(const Match& match) {
    return (PuzzleGrid::GridToWorld(match.Cells().front()->gridCoord) +
            PuzzleGrid::GridToWorld(match.Cells().back()->gridCoord)) *
           0.5f;
}

PlaceHolder* FindIntersection(const Match& a, const Match& b) {
    for (PlaceHolder* cell : a.Cells()) {
        if (cell->tile && !cell->tile->IsLetter() && std::ranges::find(b.Cells(), cell) != b.Cells().end()) return cell;
    }
    return nullptr;
}

}  // namespace

void ProcessTilesState::OnEnter() {
    level.matcher.GetMatches(matches);
    ProcessMatches();
    level.progress.statistics.matchesFound += static_cast<int>(matches.size());
    // Another drop is also needed when tiles have just gone or moved. If 6 tiles fell without
    // making a match, one more drop pass follows; when that moves none, the next check answers
    // FoundNoMatches.
    if (!matches.empty() || level.hasJustRemovedTiles || level.tilesJustDroppedCount > 0) {
        level.hasJustRemovedTiles = false;
        level.SetTransition(TilePuzzleTransition::FoundMatches);
    } else {
        level.SetTransition(TilePuzzleTransition::FoundNoMatches);
    }
}

void ProcessTilesState::ProcessMatches() {
    created.clear();
    HitNeighbours();
    level.grid.UpdatePathWeights();
    // Must come before the long matches, which look up whether their target cell already has a
    // bomb.
    RecordCrossings();
    for (const Match& match : matches) {
        if (match.length > plainLength) ProcessBigMatch(match);
    }
    ProcessPlainMatches();
    level.RemoveTiles();
    for (const TileCreateInfo& info : created) {
        PlaceHolder& cell = *info.tilePlaceHolder;
        if (cell.tile && cell.tile->IsLetter()) level.OnRemovedTile(cell);  // a letter already, it leaves again
        level.CreateTile(cell, info.tileType, info.tileMode);
    }
}

void ProcessTilesState::HitNeighbours() {
    PuzzleGrid::Cells neighbours;
    // All neighbours are gathered before the first is hit, so a hit cannot change which cells are
    // found.
    for (const Match& match : matches) level.grid.AddAdjacentTiles(match.Cells(), neighbours);
    for (PlaceHolder* cell : neighbours) level.OnMatchNeighbour(*cell);
}

void ProcessTilesState::RecordCrossings() {
    const std::vector<PlaceHolder*> crossings = GetIntersections();
    for (const Match& match : matches) {
        for (PlaceHolder* cell : match.Cells()) {
            if (!cell->tile || std::ranges::find(crossings, cell) == crossings.end()) continue;
            // A crossing lies in two matches and is met twice; the first one gives the bomb its
            // colour.
            if (std::ranges::find(created, cell, &TileCreateInfo::tilePlaceHolder) != created.end()) continue;
            created.push_back({cell, match.color, TileMode::Bomb});
        }
    }
}

// Each match crosses at most one other; the first pair found wins.
std::vector<PlaceHolder*> ProcessTilesState::GetIntersections() const {
    std::vector<PlaceHolder*> crossings;
    std::vector<PlaceHolder*> used;
    auto isUsed = [&](const Match& match) {
        // A match counts as used as soon as it shares a cell with a crossed pair. If A and C both
        // cross B, the pair A and B makes a bomb, and C makes none.
        return std::ranges::find_first_of(match.Cells(), used) != match.Cells().end();
    };
    for (const Match& a : matches) {
        for (const Match& b : matches) {
            if (isUsed(a)) break;
            if (&a == &b || isUsed(b)) continue;
            PlaceHolder* crossing = FindIntersection(a, b);
            if (!crossing) continue;
            crossings.push_back(crossing);
            used.insert(used.end(), a.Cells().begin(), a.Cells().end());
            used.insert(used.end(), b.Cells().begin(), b.Cells().end());
        }
    }
    return crossings;
}

void ProcessTilesState::ProcessBigMatch(const Match& match) {
    PlaceHolder* target = GetRecentTilePlaceHolder(match);
    // The target is queued as well; its cell gets the new tile after the removal.
    for (PlaceHolder* cell : match.Cells()) level.QueueTileForDeletion(cell->tile);
    // Without a recently changed cell the match is removed, but yields neither a special tile nor
    // this score.
    if (!target) return;

    const auto existing = std::ranges::find(created, target, &TileCreateInfo::tilePlaceHolder);
    if (match.length == stripeLength) {
        // A bomb at a crossing outranks the stripe, and the match then scores no Match4.
        if (existing != created.end()) return;
        created.push_back({target, match.color, TileMode::Striped});
        level.progress.AddToScore(StatType::Match4, 4, GetMatchPivot(match));
    } else {
        // A super bomb outranks what was planned for this cell.
        if (existing != created.end()) created.erase(existing);
        created.push_back({target, TileColor::Unset, TileMode::SuperBomb});
        level.progress.AddToScore(StatType::Match5, 5, GetMatchPivot(match));
    }
}

// Bombs go off before the other tiles become letters.
void ProcessTilesState::ProcessPlainMatches() {
    std::vector<Tile*> tiles;
    for (const Match& match : matches) {
        if (match.length != plainLength) continue;
        for (const PlaceHolder* cell : match.Cells()) {
            Tile* tile = cell->tile;
            // A tile shared by two matches is queued once, though each match still scores: a cross
            // of two plain matches without bombs queues 5 tiles and scores Match3 twice.
            if (!tile || std::ranges::find(tiles, tile) != tiles.end()) continue;
            if (tile->tileMode == TileMode::Bomb) {
                level.QueueTileForDeletion(tile);
            } else {
                tiles.push_back(tile);
            }
        }
        level.progress.AddToScore(StatType::Match3, 3, GetMatchPivot(match));
    }
    for (Tile* tile : tiles) level.QueueTileForDeletion(tile);
}
