/*
 * Deals the movable tiles anew among their own cells until the matcher finds a hint, and gives the
 * level up when that can't work or takes too long. OnEnter counts the reshuffle and starts the
 * ShuffleTiles routine, which gathers the cells, waits, and then deals and tests in turn. The
 * routine raises level.timerPauses at its start, and each way out lowers it once before the
 * transition is set.
 */
#include "board/states/ShuffleTilesState.h"

#include <algorithm>
#include <array>

#include "board/TilePuzzleController.h"

namespace {

constexpr int mostDeals = 100;
constexpr double secondsBeforeWander = 1.5;
constexpr double wanderSeconds = 2;
constexpr double returnSeconds = 0.5;
constexpr double secondsBeforeLoss = 1.5;

bool CanBeShuffled(const PlaceHolder& cell) {
    return cell.holderType == PlaceHolderType::InteractableTile && !cell.isChained && cell.tile && !cell.tile->IsCage();
}

bool HasThreeOfOneColor(const std::vector<PlaceHolder*>& cells) {
    std::array<int, 6> counts{};
    for (const PlaceHolder* cell : cells) {
        // counts has six places, so the colours before Unset have to be numbered 0 to 5; Unset and
        // what follows it are passed over.
        if (cell->tile->tileColor < TileColor::Unset) ++counts[static_cast<size_t>(cell->tile->tileColor)];
    }
    return std::ranges::any_of(counts, [](int count) { return count >= 3; });
}

}  // namespace

void ShuffleTilesState::OnEnter() {
    ++level.progress.statistics.reshuffles;
    level.listener.Reached(LevelMoment::Shuffling);
    level.routines.Start(ShuffleTiles());
}

Routine ShuffleTilesState::ShuffleTiles() {
    ++level.timerPauses;
    ShuffleBag<PlaceHolder*> bag(level.supply.Random());
    std::vector<PlaceHolder*> cells;
    for (PlaceHolder& cell : level.grid.Board()) {
        if (!CanBeShuffled(cell)) continue;
        bag.Add(&cell);
        cells.push_back(&cell);
    }
    if (!HasThreeOfOneColor(cells)) {
        co_await Lose();
        co_return;
    }
    co_await Seconds(secondsBeforeWander);
    co_await Seconds(wanderSeconds);
    std::vector<PlaceHolder*> dealt(cells.size());
    for (int deals = 1;; ++deals) {
        // The bag holds exactly these cells, so one deal uses up one whole round and gives every
        // cell one tile.
        for (PlaceHolder*& cell : dealt) cell = bag.Next();
        Deal(cells, dealt);
        co_await NextFrame();
        // A hint is looked for after deals 1 to 100; the 101st ends the level instead.
        if (deals > mostDeals) {
            co_await Lose();
            co_return;
        }
        if (level.matcher.GetHint()) break;
    }
    co_await Seconds(returnSeconds);
    --level.timerPauses;
    level.SetTransition(TilePuzzleTransition::ShuffledTiles);
}

Routine ShuffleTilesState::Lose() {
    --level.timerPauses;
    level.listener.Reached(LevelMoment::NoMorePossibleMoves);
    co_await Seconds(secondsBeforeLoss);
    level.SetTransition(TilePuzzleTransition::LoseGame);
}

void ShuffleTilesState::Deal(const std::vector<PlaceHolder*>& from, const std::vector<PlaceHolder*>& to) {
    std::vector<Tile> tiles;
    // All tiles are copied before the first is replaced, because the targets are the same cells as
    // the sources.
    for (const PlaceHolder* cell : from) tiles.push_back(*cell->tile);
    for (size_t i = 0; i < tiles.size(); ++i) ReplaceWith(*to[i], tiles[i]);
}

void ShuffleTilesState::ReplaceWith(PlaceHolder& cell, const Tile& copied) {
    const TileColor color = copied.IsLetter() ? TileColor::Red : copied.tileColor;
    Tile& tile = level.CreateTile(cell, color, copied.tileMode);
    if (!copied.IsLetter()) return;
    tile.isLetterIndestructable = copied.isLetterIndestructable;  // first, as such a letter isn't for the crew
    level.letters.ConvertToLetter(tile, copied.letter);
}
