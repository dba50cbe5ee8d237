#include "board/TilePuzzleController.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

#include "board/ScoreTable.h"
#include "board/states/BoardStates.h"
#include "board/states/InitializeTilesState.h"
#include "engine/time/Clock.h"
#include "levels/Letters.h"

namespace {

LevelListener nobody;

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
        default:
            return RemovalEffect::Score;
    }
}

}  // namespace

TilePuzzleController::TilePuzzleController(const LevelStart& levelStart, LevelListener* levelListener)
    : start(levelStart),
      levelTemplate(*start.level),
      listener(levelListener ? *levelListener : nobody),
      alphabet(Letters::Of(start.language)),
      seed(SeedOf(start)),
      grid(levelTemplate, start.language),
      matcher(grid),
      supply(levelTemplate, start.language, seed),
      objectives(start.isEndless ? std::span<const LevelObjective>() : levelTemplate.objectives, listener),
      letters(*this),
      effects(*this),
      machine(*this),
      hints(*this) {
    moves.movesLeft = moves.movesStart = levelTemplate.numOfMoves;
    grid.UpdatePathWeights();
    AddBoardStates(machine, *this);
}

TilePuzzleController::~TilePuzzleController() { machine.Close(); }

void TilePuzzleController::StartGame() { machine.Start(TilePuzzleStateID::PrefillTiles); }

void TilePuzzleController::StartPlaying() {
    if (!std::exchange(hasStartedPlaying, true)) InitializeTilesState::ApplyGameStartPowerUps(*this);
}

void TilePuzzleController::Tick() {
    ++now;
    machine.Update();
    letters.Tick();
    runner.Step();
}

int TilePuzzleController::Ticks(double seconds) const {
    return std::max(1, static_cast<int>(std::ceil(seconds / tickSeconds - 1e-4)));
}

// --- Tiles in cells
// -----------------------------------------------------------------------------------------------------

Tile& TilePuzzleController::CreateTile(PlaceHolder& cell, TileColor color, TileMode mode) {
    if (Tile* old = grid.UnSetTile(cell)) {
        grid.ReleaseTile(*old);
        listener.TileLeft(*old, TileExit::Replaced);
    }
    Tile& tile = grid.NewTile(color, mode);
    tile.removalEffect = EffectOf(mode);
    if (CurrentStateID() != TilePuzzleStateID::PrefillTiles && objectives.CountNewTile()) {
        isCageDue = true;
    }
    grid.SetTile(cell, tile);
    listener.CreatedNewTile(tile);
    if (const char letter = std::exchange(cell.startAsLetter, '\0')) {
        letters.ConvertToLetter(tile, letter, LetterTiles::Notify::No);
    }
    return tile;
}

Tile& TilePuzzleController::Refill(PlaceHolder& cell) {
    if (!isCageDue) return CreateTile(cell, supply.GetRandomTileColor(), TileMode::Normal);
    supply.Random().Next(1);  // which cage template: there is one
    Tile& cage = CreateTile(cell, TileColor::Unset, TileMode::BringToBottom);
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
    grid.ChangeToBlockerPlaceHolder(cell, levelTemplate.numOfTiersForBlockers);
    listener.LetterBecameBlocker(cell);
}

void TilePuzzleController::BreakChain(PlaceHolder& cell) {
    if (!std::exchange(cell.isChained, false)) return;
    listener.ChainBroke(cell);
}

// --- Removal
// ------------------------------------------------------------------------------------------------------------

void TilePuzzleController::QueueTileForDeletion(Tile* tile, bool isForRemoveTilePowerUp) {
    if (!tile || tile->isQueuedForRemoval || tile->IsCage() || !tile->IsOnBoard()) return;
    if (tile->CanSwitchToLetter() && !tile->IsLetter() && !isForRemoveTilePowerUp) {
        ++statistics.lettersSpawned;
        letters.ConvertToLetter(*tile, letters.NextLetter());
        return;
    }
    if (tile->isConvertedToLetterJustNow) return;
    if (tile->currentHolder->isChained) {
        BreakChain(*tile->currentHolder);
        return;
    }
    grid.UnSetTile(*tile->currentHolder);
    tile->isQueuedForRemoval = true;
    tilesForRemoval.push_back(tile);
    OnRemoveQueued(*tile, isForRemoveTilePowerUp);
}

void TilePuzzleController::OnRemoveQueued(Tile& tile, bool isForRemoveTilePowerUp) {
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
    for (Tile* tile : std::exchange(tilesForRemoval, {})) Remove(*tile);
    letters.TopUpCrewLetters();
    hasJustRemovedTiles = true;
}

void TilePuzzleController::Remove(Tile& tile) {
    if (!tile.IsLetter() && tile.tileMode != TileMode::SuperBomb && !tile.IsCage()) {
        if (!IsShuffling()) objectives.CountRemovedTile(tile.tileColor);
        listener.RemovedColouredTile(tile);
    }
    listener.TileLeft(tile, TileExit::Removed);
    if (letters.WillChangeToBlocker(tile)) ChangeToBlocker(*tile.currentHolder);
    grid.ReleaseTile(tile);
}

// --- Chains and blockers
// ------------------------------------------------------------------------------------------------

void TilePuzzleController::OnMatchNeighbour(PlaceHolder& cell) {
    if (cell.isBlockerPlaceHolder) {
        if (!IsShuffling()) ReduceTiersLeft(cell);
    } else if (cell.isChained && cell.tile && cell.tile->IsLetter()) {
        BreakChain(cell);
    }
}

// At most one tier from one board at rest to the next.
void TilePuzzleController::ReduceTiersLeft(PlaceHolder& cell) {
    if (cell.tiersLeft <= 0 || std::exchange(cell.alreadyMatchedThisTurn, true)) return;
    if (--cell.tiersLeft == 0) {
        cell.holderType = PlaceHolderType::InteractableTile;
        AddToScore(StatType::Blocker, 1, PuzzleGrid::GridToWorld(cell.gridCoord));
    }
    listener.BlockerHit(cell);
}

Routine TilePuzzleController::RemoveAllBlockers() {
    constexpr double secondsBetweenBlockers = 0.025;
    std::vector<PlaceHolder*> blockers;
    for (PlaceHolder& cell : grid.Board()) {
        if (cell.holderType == PlaceHolderType::Blocker) blockers.push_back(&cell);
    }
    if (blockers.empty()) {
        listener.Reached(LevelMoment::NoBlockersFound);
        co_return;
    }
    isMoveUnderWay = true;
    for (PlaceHolder* cell : blockers) {
        ReduceTiersLeft(*cell);
        listener.LightningStruck(nullptr, cell->gridCoord);
        co_await Seconds(secondsBetweenBlockers);
    }
    isMoveUnderWay = false;
    SetTransition(TilePuzzleTransition::RemovedTiles);
}

// --- Cages
// --------------------------------------------------------------------------------------------------------------

bool TilePuzzleController::CanDropToBottom(GridVector cell) const {
    for (int y = cell.y - 1; y >= 0; --y) {
        if (grid.GetTilePlaceHolder({cell.x, y})) return false;
    }
    return true;
}

void TilePuzzleController::FreeCage(Tile& cage, TileExit exit) {
    if (cage.IsOnBoard()) grid.UnSetTile(*cage.currentHolder);
    objectives.CountFreedCage();
    listener.TileLeft(cage, exit);
    grid.ReleaseTile(cage);
}

// --- Score, moves, objectives
// -------------------------------------------------------------------------------------------

void TilePuzzleController::AddToScore(StatType type, int tileCount, Vec2 position, int multiplier) {
    if (type < StatType::Letter_A && start.isEndless) return;
    const int points = multiplier * tileCount * ScoreTable::GetScore(type, alphabet);
    score += points;
    ++statistics.scoringCalls[static_cast<size_t>(type)];
    listener.Scored({type, tileCount, points, position});
}

void TilePuzzleController::ReduceMoves() {
    if (start.isEndless) return;
    --moves.movesLeft;
    listener.MovesChanged(moves.movesLeft);
    if (!AreAllObjectivesMet()) ++moves.movesDone;
}

void TilePuzzleController::AddMoves(int amount) {
    moves.movesLeft += amount;
    listener.MovesChanged(moves.movesLeft);
}

bool TilePuzzleController::AreAllObjectivesMet() {
    if (start.isEndless) return false;
    if (!areObjectivesMet) areObjectivesMet = score >= levelTemplate.bronzeThreshold && objectives.AreAllMet();
    return areObjectivesMet;
}

void TilePuzzleController::Decide(bool won) {
    result = LevelResult{won, score, scoreBeforeBonus ? scoreBeforeBonus : score, moves.movesDone, moves.movesLeft};
    machine.ClearQueue();
    listener.LevelEnded(*result);
}

// --- Queries
// ------------------------------------------------------------------------------------------------------------

std::vector<Tile*> TilePuzzleController::FindAllLetterTiles(bool skipIndestructable) {
    std::vector<Tile*> found = FindTilesByType(TileColor::Letter);
    if (skipIndestructable) std::erase_if(found, [](const Tile* tile) { return tile->isLetterIndestructable; });
    return found;
}

std::vector<Tile*> TilePuzzleController::FindTilesByType(TileColor color) {
    std::vector<Tile*> found;
    for (int x = 0; x < PuzzleGrid::columns; ++x) {
        for (int y = 0; y < PuzzleGrid::rows; ++y) {
            Tile* tile = grid.GetTile({x, y});
            if (tile && tile->tileColor == color) found.push_back(tile);
        }
    }
    return found;
}

int TilePuzzleController::GetNumOfLettersOnBoard() const {
    return static_cast<int>(std::ranges::count_if(
        grid.Board(), [](const PlaceHolder& cell) { return cell.tile && cell.tile->IsLetter(); }));
}

int TilePuzzleController::GetSpecialTileCount() const {
    return static_cast<int>(
        std::ranges::count_if(grid.All(), [](const PlaceHolder& cell) { return cell.tile && cell.tile->IsSpecial(); }));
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

std::vector<PlaceHolder*> TilePuzzleController::GetRandomNormalTilePlaceHolders(int quantity) {
    std::vector<PlaceHolder*> candidates;
    for (PlaceHolder& cell : grid.All()) candidates.push_back(cell.HoldsTiles() ? &cell : nullptr);

    std::vector<PlaceHolder*> picked;
    while (std::ssize(picked) < quantity && !candidates.empty()) {
        const int index = supply.Random().Next(static_cast<int>(candidates.size()));
        PlaceHolder* cell = candidates[index];
        if (cell && !cell->IsBuffer() && cell->tile && cell->tile->CanSwitchToLetter() && !cell->tile->IsLetter()) {
            picked.push_back(cell);
        }
        candidates.erase(candidates.begin() + index);
    }
    return picked;
}

std::string TilePuzzleController::SelectableLetters(std::vector<Tile*>* tiles) {
    std::string found;
    for (PlaceHolder& cell : grid.Board()) {
        if (cell.isChained || !cell.tile || !cell.tile->IsLetter() || cell.tile->isLetterIndestructable) continue;
        found += cell.tile->letter;
        if (tiles) tiles->push_back(cell.tile);
    }
    return found;
}

// --- Rest and end
// -------------------------------------------------------------------------------------------------------

void TilePuzzleController::ComeToRest() {
    for (PlaceHolder& cell : grid.Board()) cell.alreadyMatchedThisTurn = false;
    letters.CameToRest();
    grid.ForgetRemovedTiles();
    listener.CameToRest();
}

void TilePuzzleController::MeetObjectives() {
    hints.StopHint();
    scoreBeforeBonus = score;
    listener.Reached(LevelMoment::ObjectivesMet);
}

Routine TilePuzzleController::ShowEndOfGameAnimations(TilePuzzleTransition transition) {
    listener.Reached(LevelMoment::BoardShakes);
    co_await Seconds(0.5);
    listener.Reached(LevelMoment::ShakeOffTiles);
    co_await Seconds(2);
    SetTransition(transition);
}
