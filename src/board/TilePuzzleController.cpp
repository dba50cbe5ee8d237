/*
 * Runs the rules of one level and owns the state that its parts share; parts such as player and
 * effects hold a reference back and reach each other through it. Tick moves the clock on, then the
 * state machine, letters, tutorial and routines. A removal takes two steps: QueueTileForDeletion
 * turns a tile into a letter, breaks its chain or moves it from its cell into tilesForRemoval, and
 * RemoveTiles later counts and releases what was gathered. ComeToRest closes the turn and lets
 * blockers be hit again.
 */
#include "board/TilePuzzleController.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

#include "board/states/BoardStates.h"
#include "board/states/InitializeTilesState.h"
#include "engine/time/Clock.h"

namespace {

// Used when no listener is given, so that the level can call one without a null check.
LevelListener nobody;

// A seed in the start goes before the level's own; -1 from either asks for one from the local
// clock, in units of 100 ns cut down to an int.
int SeedOf(const LevelStart& start) {
    const int seed = start.seed.value_or(start.level->seed);
    if (seed != -1) return seed;
    using Ticks = std::chrono::duration<long long, std::ratio<1, 10'000'000>>;
    const auto local = Clock::Utc() + Clock::LocalOffset();
    return static_cast<int>(std::chrono::duration_cast<Ticks>(local.time_since_epoch()).count());
}

RemovalEffect EffectOf(TileMode mode) {
    switch (mode) {
        case TileMode::Striped:
            return RemovalEffect::Stripe;
        case TileMode::Bomb:
            return RemovalEffect::Bomb;
        case TileMode::SuperBomb:
            return RemovalEffect::SuperBomb;
        case TileMode::None:
        case TileMode::Normal:
        case TileMode::BringToBottom:
            return RemovalEffect::Score;
    }
    return RemovalEffect::Score;
}

}  // namespace

// Parts that take *this see a level still being built: while they are constructed they may use
// only members declared above them, as tutorial does with start and levelTemplate. The level
// template is kept by reference and must outlive this object.
TilePuzzleController::TilePuzzleController(const LevelStart& levelStart, LevelListener* levelListener)
    : start(levelStart),
      levelTemplate(*start.level),
      listener(levelListener ? *levelListener : nobody),
      seed(SeedOf(start)),
      grid(levelTemplate, start.language),
      matcher(grid),
      supply(levelTemplate, start.language, seed),
      progress(start, listener),
      player(*this),
      word(*this),
      letters(*this),
      effects(*this),
      hints(*this),
      ending(*this),
      tutorial(*this),
      machine(*this) {
    grid.UpdatePathWeights();
    AddBoardStates(machine, *this);
}

// Dropped routines let go of what they hold; the board must not move on for that.
TilePuzzleController::~TilePuzzleController() {
    machine.Close();
    routines.StopAll();
}

void TilePuzzleController::StartGame() { machine.Start(TilePuzzleStateID::PrefillTiles); }

void TilePuzzleController::StartPlaying() {
    // timerPauses begins at 1; a second call must not lower it again.
    if (!std::exchange(hasBegun, true)) --timerPauses;
    if (!tutorial.IsRunning()) return ApplyStartBoosts();
    tutorial.Start();
}

void TilePuzzleController::ApplyStartBoosts() {
    if (!std::exchange(hasAppliedBoosts, true)) InitializeTilesState::ApplyGameStartPowerUps(*this);
}

void TilePuzzleController::Tick() {
    ++now;
    machine.Update();
    letters.Tick();
    tutorial.Tick();
    runner.Step();
}

int TilePuzzleController::Ticks(double seconds) {
    // 0.3 s gives 9 ticks: the small subtraction keeps a rounding error just above 9 from making
    // it 10. Zero seconds still give 1.
    return std::max(1, static_cast<int>(std::ceil(seconds / tickSeconds - 1e-4)));
}

void TilePuzzleController::ComeToRest() {
    for (PlaceHolder& cell : grid.Board()) cell.alreadyMatchedThisTurn = false;
    letters.CameToRest();
    grid.ForgetRemovedTiles();
    listener.CameToRest();
}

// --- Tiles in cells

Tile& TilePuzzleController::CreateTile(PlaceHolder& cell, TileColor color, TileMode mode) {
    if (Tile* old = grid.UnSetTile(cell)) Leave(*old, TileExit::Replaced);
    Tile& tile = grid.NewTile(color, mode);
    tile.removalEffect = EffectOf(mode);
    tile.isEnabled = !tutorial.IsLeading();
    // Prefilled tiles are not counted. A cage that falls due waits in isCageDue for the next
    // Refill.
    if (CurrentStateID() != TilePuzzleStateID::PrefillTiles && progress.objectives.CountNewTile()) {
        isCageDue = true;
    }
    grid.SetTile(cell, tile);
    listener.CreatedNewTile(tile);
    // The exchange clears the mark, so later tiles in this cell don't start as letters.
    if (cell.startAsLetter && tile.CanSwitchToLetter()) {
        letters.ConvertToLetter(tile, std::exchange(cell.startAsLetter, '\0'), LetterTiles::Notify::No);
    }
    return tile;
}

Tile& TilePuzzleController::Refill(PlaceHolder& cell) {
    if (!isCageDue) return CreateTile(cell, supply.GetRandomTileColor(), TileMode::Normal);
    // The draw keeps its place in the random sequence; leaving it out would shift what follows for
    // the same seed.
    supply.Random().Next(1);  // which cage template: there is one
    Tile& cage = CreateTile(cell, TileColor::Unset, TileMode::BringToBottom);
    // Cleared after CreateTile, which counts the cage as well and could set it again.
    isCageDue = false;
    return cage;
}

Tile& TilePuzzleController::ChangeTileTo(PlaceHolder& cell, TileColor color, TileMode mode) {
    if (color == TileColor::Unset && mode != TileMode::SuperBomb) color = supply.GetRandomTileColor();
    Tile& tile = CreateTile(cell, color, mode);
    tile.isSpawnedJustNow = false;
    return tile;
}

void TilePuzzleController::ChangeToBlocker(PlaceHolder& cell) {
    if (Tile* letter = grid.UnSetTile(cell)) Leave(*letter, TileExit::BecameBlocker);
    grid.ChangeToBlockerPlaceHolder(cell, levelTemplate);
    listener.LetterBecameBlocker(cell);
}

void TilePuzzleController::BreakChain(PlaceHolder& cell) {
    if (!std::exchange(cell.isChained, false)) return;
    listener.ChainBroke(cell);
}

// --- Removal

void TilePuzzleController::QueueTileForDeletion(Tile* tile, bool isForRemoveTilePowerUp) {
    if (!tile || tile->isQueuedForRemoval || tile->IsCage() || !tile->IsOnBoard()) return;
    // Comes before the chain check, so a chained coloured tile turns into a letter and its chain
    // isn't broken here.
    if (tile->CanSwitchToLetter() && !tile->IsLetter() && !isForRemoveTilePowerUp) {
        ++progress.statistics.lettersSpawned;
        letters.ConvertToLetter(*tile, letters.NextLetter());
        return;
    }
    if (tile->isConvertedToLetterJustNow) return;
    if (tile->currentHolder->isChained) {
        BreakChain(*tile->currentHolder);
        return;
    }
    TakeOffBoard(*tile, isForRemoveTilePowerUp);
}

void TilePuzzleController::TakeOffBoard(Tile& tile, bool isForRemoveTilePowerUp) {
    // currentHolder outlasts this: HitNeighbours and Remove still find the cell through it.
    grid.UnSetTile(*tile.currentHolder);
    // Set before the effect runs, so an effect that reaches back to this tile can't queue it
    // twice.
    tile.isQueuedForRemoval = true;
    tilesForRemoval.push_back(&tile);
    listener.TakenOffBoard(tile);
    effects.Run(tile);
    if (!isForRemoveTilePowerUp && !letters.WillChangeToBlocker(tile)) HitNeighbours(tile);
}

void TilePuzzleController::HitNeighbours(const Tile& tile) {
    PuzzleGrid::Cells neighbours;
    grid.AddAdjacentTiles(std::span(&tile.currentHolder, 1), neighbours);
    for (PlaceHolder* cell : neighbours) OnMatchNeighbour(*cell);
}

void TilePuzzleController::RemoveTiles() {
    if (tilesForRemoval.empty()) return;
    // The list is emptied first, so tiles queued during the loop wait for the next call and don't
    // disturb this one.
    for (Tile* tile : std::exchange(tilesForRemoval, {})) Remove(*tile);
    letters.TopUpCrewLetters();
    hasJustRemovedTiles = true;
}

void TilePuzzleController::Remove(Tile& tile) {
    if (!tile.IsLetter() && tile.tileMode != TileMode::SuperBomb && !tile.IsCage()) {
        if (!IsShuffling()) progress.objectives.CountRemovedTile(tile.tileColor);
        listener.RemovedColouredTile(tile);
    }
    OnRemovedTile(*tile.currentHolder);
    Leave(tile, TileExit::Removed);
    if (letters.WillChangeToBlocker(tile)) ChangeToBlocker(*tile.currentHolder);
}

void TilePuzzleController::Leave(Tile& tile, TileExit exit) {
    letters.Deselect(tile);
    listener.TileLeft(tile, exit);
    grid.ReleaseTile(tile);
}

// One at a time: the board drops and settles between two.
void TilePuzzleController::ActivateSpecialTiles() {
    for (PlaceHolder& cell : grid.All()) {
        if (!cell.tile || !cell.tile->IsSpecial()) continue;
        QueueTileForDeletion(cell.tile);
        RemoveTiles();
        return;
    }
}

// --- Chains, blockers and jelly

void TilePuzzleController::OnMatchNeighbour(PlaceHolder& cell) {
    if (cell.isBlockerPlaceHolder) {
        if (!IsShuffling()) ReduceTiersLeft(cell);
    } else if (cell.isChained && cell.tile && cell.tile->IsLetter()) {
        BreakChain(cell);
    }
}

// At most one tier from one board at rest to the next.
void TilePuzzleController::ReduceTiersLeft(PlaceHolder& cell) {
    // ComeToRest clears the mark. A blocker with 2 tiers that is hit twice before then goes to 1,
    // not 0.
    if (cell.tiersLeft <= 0 || std::exchange(cell.alreadyMatchedThisTurn, true)) return;
    if (--cell.tiersLeft == 0) {
        cell.holderType = PlaceHolderType::InteractableTile;
        if (cell.jellyTiers > 0) cell.isBlockerPlaceHolder = false;  // from now on it is a jelly cell
        progress.AddToScore(StatType::Blocker, 1, PuzzleGrid::GridToWorld(cell.gridCoord));
    }
    listener.BlockerHit(cell);
}

// The points come at once: they count when the last move decides the level.
void TilePuzzleController::OnRemovedTile(PlaceHolder& cell) {
    if (cell.jellyTiers == 0 || cell.IsInIce() || IsShuffling()) return;
    // With 2 tiers the first removal scores nothing, and the second brings the Jelly points.
    if (--cell.jellyTiers == 0) progress.AddToScore(StatType::Jelly, 1, PuzzleGrid::GridToWorld(cell.gridCoord));
    listener.JellyHit(cell);
}

// --- Cages

void TilePuzzleController::FreeCage(Tile& cage, TileExit exit) {
    // Only a cage still in its cell has to be unset; one already off the board is counted and
    // released alike.
    if (cage.IsOnBoard()) grid.UnSetTile(*cage.currentHolder);
    progress.objectives.CountFreedCage();
    Leave(cage, exit);
}
