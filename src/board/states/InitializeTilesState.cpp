/*
 * Prepares the board by planning colours and modes in the cells before there are tiles. Random
 * colours are changed until no match is left, then the fixed tiles of the tutorial and the level
 * are laid over them. A prefilled level gets its tiles from this plan and goes on to matching,
 * while others take the colours back and let tiles drop in after a pause. The start boosts are
 * applied by a separate static method that gathers its cells anew.
 */
#include "board/states/InitializeTilesState.h"

#include <algorithm>
#include <array>
#include <initializer_list>

#include "board/TilePuzzleController.h"

namespace {

constexpr double emptyBoardSeconds = 3;
constexpr int mostDraws = 1000;
constexpr int mostRecolourings = 1000;  // a level of one or two colours may never come free of matches

// Which cells of a match take a new colour, by its length.
constexpr std::array<std::array<int, 3>, 9> recolouredPositions = {{{-1, -1, -1},
                                                                    {-1, -1, -1},
                                                                    {-1, -1, -1},
                                                                    {1, -1, -1},
                                                                    {2, -1, -1},
                                                                    {2, -1, -1},
                                                                    {1, 4, -1},
                                                                    {1, 4, -1},
                                                                    {1, 4, 6}}};

std::vector<PlaceHolder*> FillableCells(PuzzleGrid& grid) {
    std::vector<PlaceHolder*> cells;
    for (PlaceHolder& cell : grid.Board()) {
        if (cell.holderType == PlaceHolderType::InteractableTile) cells.push_back(&cell);
    }
    return cells;
}

void ChangeTile(TilePuzzleController& level, PlaceHolder& cell, TileMode mode, TileColor color) {
    // A super bomb carries no colour, whatever the caller passes.
    if (mode == TileMode::SuperBomb) color = TileColor::Unset;
    // A tile on the board is replaced at once. Without one only the plan in the cell changes, and
    // CreateTiles makes the tile from it later.
    if (cell.tile) {
        level.CreateTile(cell, color, mode);
        return;
    }
    level.grid.UnSetColor(cell);
    level.grid.SetColor(cell, color);
    cell.bitMode = mode;
}

void ChangeRandomTileToSpecial(TilePuzzleController& level, const std::vector<PlaceHolder*>& cells, TileMode mode,
                               bool isWinStreak = false) {
    // Only a plain, coloured and unchained cell fits, so a boost does not overwrite a special
    // tile.
    auto fits = [](const PlaceHolder* cell) {
        return cell->bitMode == TileMode::Normal && cell->bitColor < TileColor::Unset && !cell->isChained;
    };
    const auto anyFitting = std::ranges::find_if(cells, fits);
    // Also covers an empty list, for which the draw below would have no valid index.
    if (anyFitting == cells.end()) return;
    PlaceHolder* cell = nullptr;
    for (int draws = 0; !cell && draws < mostDraws; ++draws) {
        PlaceHolder* drawn = cells[level.supply.Random().Next(static_cast<int>(cells.size()))];
        if (fits(drawn)) cell = drawn;
    }
    // Random draws may keep missing when few cells fit. After 1000 misses the first fitting cell
    // is taken, which is known to exist from the search above.
    if (!cell) cell = *anyFitting;
    ChangeTile(level, *cell, mode, cell->bitColor);
    isWinStreak ? level.listener.WinStreakStruck(cell->gridCoord)
                : level.listener.LightningStruck(nullptr, cell->gridCoord);
}

// The level comes as a pointer that the routine keeps across the wait, so it must outlive the
// routine.
Routine DropIntoEmptyBoard(TilePuzzleController* level) {
    co_await Seconds(emptyBoardSeconds);
    level->SetTransition(TilePuzzleTransition::DropTiles);
}

}  // namespace

void InitializeTilesState::OnEnter() {
    validTilePlaceHolders = FillableCells(level.grid);
    for (PlaceHolder* cell : validTilePlaceHolders) level.grid.SetColor(*cell, level.supply.GetRandomTileColor());
    RecolourUntilNoMatch();
    // Fixed tiles come after the recolouring, which would otherwise change them. They may
    // therefore form matches of their own. Where both lists name a cell, the level's start tile is
    // placed last and wins.
    if (level.tutorial.IsRunning()) PlaceTiles(level.levelTemplate.tutorial->startWithTiles);
    PlaceTiles(level.start.startWithTiles);
    if (level.levelTemplate.isPrefilled) {
        CreateTiles();
        level.SetTransition(TilePuzzleTransition::PrefilledTiles);
        return;
    }
    for (PlaceHolder* cell : validTilePlaceHolders) level.grid.UnSetColor(*cell);
    level.routines.Start(DropIntoEmptyBoard(&level));
}

void InitializeTilesState::PlaceTiles(std::span<const TilePositionAndType> tiles) {
    for (const TilePositionAndType& fixed : tiles) {
        // A position without a tile cell is skipped.
        if (PlaceHolder* cell = level.grid.GetTilePlaceHolder(fixed.pos))
            ChangeTile(level, *cell, fixed.mode, fixed.color);
    }
}

void InitializeTilesState::RecolourUntilNoMatch() {
    std::vector<Match> matches;
    std::vector<PlaceHolder*> cells;
    for (int i = 0; i < mostRecolourings; ++i) {
        // A new colour may match its neighbours again, so the whole board is searched anew on each
        // pass, until it is free of matches or the passes run out.
        level.matcher.GetMatches(matches);
        if (matches.empty()) return;
        for (int length = 3; length <= PuzzleGrid::columns; ++length) {
            // The positions leave no three neighbours of the old match untouched: length 5 changes
            // cell 2 and keeps 2 + 2, length 6 changes 1 and 4 and keeps 1 + 2 + 1. The table ends
            // at length 8, so a wider board needs more rows in it.
            for (int position : recolouredPositions[length]) {
                if (position < 0) continue;
                cells.clear();
                for (const Match& match : matches) {
                    if (match.length != length) continue;
                    PlaceHolder* cell = match.cells[position];
                    // Two matches can share a cell, which is then recoloured only once.
                    if (std::ranges::find(cells, cell) == cells.end()) cells.push_back(cell);
                }
                for (PlaceHolder* cell : cells) {
                    level.grid.UnSetColor(*cell);
                    level.grid.SetColor(*cell, level.supply.GetRandomTileColor());
                }
            }
        }
    }
}

void InitializeTilesState::CreateTiles() {
    for (PlaceHolder* cell : validTilePlaceHolders) {
        // Copied first, because the colour is taken off the cell before the tile is made.
        const TileColor color = cell->bitColor;
        level.grid.UnSetColor(*cell);
        level.CreateTile(*cell, color, cell->bitMode);
    }
}

void InitializeTilesState::ApplyGameStartPowerUps(TilePuzzleController& level) {
    using Item = VorlandexInventoryItem;
    const std::vector<PlaceHolder*> cells = FillableCells(level.grid);
    const std::vector<Item>& boosts = level.start.boosts;
    // A boost counts once however often it is listed, unlike the win streak boosts below: two gems
    // there give two super bombs.
    auto isEquipped = [&](Item item) { return std::ranges::find(boosts, item) != boosts.end(); };

    if (isEquipped(Item::beginWithGem)) ChangeRandomTileToSpecial(level, cells, TileMode::SuperBomb);
    if (isEquipped(Item::beginWithBomb)) ChangeRandomTileToSpecial(level, cells, TileMode::Bomb);
    if (isEquipped(Item::beginWithStriped)) ChangeRandomTileToSpecial(level, cells, TileMode::Striped);
    if (isEquipped(Item::beginWithAdditionalMoves))
        level.progress.AddMoves(level.start.settings.continueGameExtraMoves);
    if (isEquipped(Item::beginWithRemoveAllBlockers)) level.routines.Start(level.player.RemoveAllBlockers());

    for (Item item : level.start.winStreakBoosts) {
        if (item == Item::beginWithGem) ChangeRandomTileToSpecial(level, cells, TileMode::SuperBomb, true);
        if (item == Item::beginWithStriped) ChangeRandomTileToSpecial(level, cells, TileMode::Striped, true);
        if (item == Item::beginWithBomb) ChangeRandomTileToSpecial(level, cells, TileMode::Bomb, true);
    }
}
