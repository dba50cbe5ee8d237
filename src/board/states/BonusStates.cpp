/*
 * Runs the two closing bonuses as routines that spread their steps over time and request a
 * transition as their last step. Leftover moves become striped tiles, of which one is set off here
 * before the board drops again. Leftover letters are scored and removed one by one, after which
 * the level is won.
 */
#include "board/states/BonusStates.h"

#include <algorithm>

#include "board/TilePuzzleController.h"

// OnEnter returns at once while the routine goes on: with 5 cells it waits 2 + 1 + 5 × 0.2 + 1 = 5
// seconds in all.
void MovesLeftState::OnEnter() { level.routines.Start(TurnMovesIntoStripes()); }

Routine MovesLeftState::TurnMovesIntoStripes() {
    level.ending.MeetObjectives();
    co_await Seconds(2);
    level.listener.Reached(LevelMoment::MovesBonus);
    co_await Seconds(1);
    const std::vector<PlaceHolder*> cells =
        level.grid.GetRandomNormalTilePlaceHolders(level.supply.Random(), level.progress.Moves().movesLeft);
    for (PlaceHolder* cell : cells) {
        Tile& striped = level.ChangeTileTo(*cell, cell->tile->tileColor, TileMode::Striped);
        striped.activateStripeDirectionRandomly = true;
        striped.decrementMovesLeftOnActivation = true;
        level.listener.LightningStruck(nullptr, cell->gridCoord);
        co_await Seconds(0.2);
        level.progress.AddToScore(StatType::MoveBonus, 1, PuzzleGrid::GridToWorld(cell->gridCoord));
    }
    co_await Seconds(1);
    // The stripes shall multiply the letters that the last bonus cashes in, not take them.
    for (Tile* letter : level.grid.FindAllLetterTiles(false)) letter->isConvertedToLetterJustNow = true;

    // Time has passed since the cells were chosen, so a cell may have lost its tile.
    const auto first = std::ranges::find_if(cells, [](const PlaceHolder* cell) { return cell->tile != nullptr; });
    if (first == cells.end()) {
        // With moves still left, GameCheck would answer MovesLeft and lead back here; 5 moves get
        // -5 and end at 0.
        level.progress.AddMoves(-level.progress.Moves().movesLeft);  // no tile is left to spend them on
    } else {
        level.QueueTileForDeletion((*first)->tile);
    }
    level.RemoveTiles();
    level.SetTransition(TilePuzzleTransition::RemovedMovesBonusTiles);
}

void RemoveLettersAsBonusState::OnEnter() { level.routines.Start(CashInLetters()); }

Routine RemoveLettersAsBonusState::CashInLetters() {
    level.listener.Reached(LevelMoment::BoardShakes);
    co_await Seconds(0.5);
    level.listener.Reached(LevelMoment::ShakeOffMatch3Tiles);
    level.listener.Reached(LevelMoment::FinalBonus);
    co_await Seconds(0.5);
    ShuffleBag<Tile*> bag(level.supply.LooseRandom());
    // The list is taken once, so the number of draws stays fixed while letters leave the grid.
    const std::vector<Tile*> letters = level.grid.FindAllLetterTiles(false);
    for (Tile* tile : letters) bag.Add(tile);
    for (size_t i = 0; i < letters.size(); ++i) {
        Tile& tile = *bag.Next();
        level.listener.LightningStruck(nullptr, tile.currentHolder->gridCoord);
        level.letters.GiveScoreForRemovingLetter(tile);
        level.grid.UnSetTile(*tile.currentHolder);
        level.Remove(tile);
        co_await Seconds(0.1);
    }
    level.RemoveTiles();
    level.SetTransition(TilePuzzleTransition::WinGame);
}
