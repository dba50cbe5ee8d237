/*
 * Works out what special tiles do when they are swapped together or removed. PrepareCombo only
 * marks the two tiles; Run later reads the mark and fires the effect. Lines and bombs pass each
 * tile they hit through Blast, which tells the listener and starts a delayed deletion, while super
 * bombs work through a list of targets in a routine of their own. A special tile that is hit gets
 * queued for deletion itself, which is how one effect sets off the next.
 */
#include "board/effects/SpecialEffects.h"

#include <cstdlib>
#include <utility>

#include "board/TilePuzzleController.h"
#include "levels/ObjectiveTraits.h"

namespace {

constexpr double stripeSecondsPerCell = 0.08;
constexpr double removalSeconds = 0.3;
constexpr double superBombLeadSeconds = 0.3;
constexpr double superBombSecondsPerTile = 0.05;

// An empty cell counts as fresh too, so after a false answer the tile pointer can be followed.
bool IsFreshTileIn(const PlaceHolder& cell) { return !cell.tile || cell.tile->isSpawnedJustNow; }

}  // namespace

bool SpecialEffects::PrepareCombo(Tile& a, Tile& b) {
    auto both = [&](TileMode mode) { return a.tileMode == mode && b.tileMode == mode; };
    auto either = [&](TileMode mode) { return a.tileMode == mode || b.tileMode == mode; };
    // The first tile carries the effect for both and the second is silenced, so the pair fires
    // once.
    auto together = [&](RemovalEffect effect) {
        a.removalEffect = effect;
        a.comboPartner = &b;
        b.removalEffect = RemovalEffect::None;
        return true;
    };

    if (both(TileMode::Bomb)) return together(RemovalEffect::DoubleBomb);
    if (both(TileMode::Striped)) return together(RemovalEffect::DoubleStripe);
    if (either(TileMode::Striped) && either(TileMode::Bomb)) return together(RemovalEffect::StripeAndBomb);
    // From here on at least one of the two is a super bomb, and the pairs of stripes and bombs are
    // settled.
    if (!either(TileMode::SuperBomb)) return false;
    if (a.IsCage() || b.IsCage() || a.isLetterIndestructable || b.isLetterIndestructable) return false;
    if (both(TileMode::SuperBomb)) return together(RemovalEffect::DoubleSuperBomb);

    const bool isSuperBombFirst = a.tileMode == TileMode::SuperBomb;
    Tile& superBomb = isSuperBombFirst ? a : b;
    Tile& other = isSuperBombFirst ? b : a;
    if (other.tileMode == TileMode::None) return false;
    if (other.IsLetter()) {
        superBomb.removeAllLettersFromBoard = true;
        return true;
    }
    // With a striped tile, the super bomb takes that tile's colour and its mode, so FireSuperBomb
    // first turns all tiles of the colour into striped ones and then sets them off.
    superBomb.tileTypeToRemove = other.tileColor;
    if (other.IsSpecial()) {
        superBomb.convertTilesToMode = other.tileMode;
        // Chosen first, the other tile still fires, before the super bomb changes its colour.
        if (isSuperBombFirst) other.removalEffect = RemovalEffect::None;
    }
    return true;
}

void SpecialEffects::Run(Tile& tile) {
    switch (tile.removalEffect) {
        case RemovalEffect::None:
            break;
        case RemovalEffect::Score:
            // Letters get no points here; DestroyedBySpecialEffect scores those that an effect
            // removes.
            if (!tile.IsLetter()) {
                level.progress.AddToScore(StatType::Match3, 1, PuzzleGrid::GridToWorld(tile.currentHolder->gridCoord));
            }
            break;
        case RemovalEffect::Stripe:
            FireStripe(tile);
            break;
        case RemovalEffect::Bomb:
            FireBomb(tile);
            break;
        case RemovalEffect::SuperBomb:
            FireSuperBomb(tile);
            break;
        case RemovalEffect::DoubleStripe:
            // PrepareCombo sets comboPartner together with each of the four paired effects, so the
            // pointer can be followed in these cases.
            FireDoubleStripe(tile, *tile.comboPartner);
            break;
        case RemovalEffect::DoubleBomb:
            FireDoubleBomb(tile, *tile.comboPartner);
            break;
        case RemovalEffect::StripeAndBomb:
            FireStripeAndBomb(tile, *tile.comboPartner);
            break;
        case RemovalEffect::DoubleSuperBomb:
            FireDoubleSuperBomb(tile, *tile.comboPartner);
            break;
    }
}

// Queues special tiles at once, which makes them fire, and settles score and selection for
// letters. A plain coloured tile passes through unchanged; its removal is up to the caller.
void SpecialEffects::DestroyedBySpecialEffect(Tile& tile) {
    if (tile.IsCage() || !tile.IsOnBoard()) return;
    if (tile.IsSpecial()) {
        level.QueueTileForDeletion(&tile);
        return;
    }
    // A letter made in this turn or held by a chain survives the hit, so it must neither score nor
    // be deselected.
    if (!tile.IsLetter() || tile.isConvertedToLetterJustNow || tile.currentHolder->isChained) return;
    tile.isLetterBeingRemovedBySpecialEffectOrPowerUp = true;
    if (!level.start.isEndless) level.letters.GiveScoreForRemovingLetter(tile);
    level.letters.Deselect(tile);
}

void SpecialEffects::Announce(Tile& tile) {
    level.progress.objectives.CountActivatedTile(ActivationOf(tile.tileMode), tile.tileColor);
    level.listener.ActivatedSpecialTile(tile);
}

void SpecialEffects::FireStripe(Tile& tile) {
    if (tile.decrementMovesLeftOnActivation) level.progress.ReduceMoves();
    // The last swipe decides unless something stronger does. A tile hit by another stripe fires
    // across it, so one hit along a row clears its column; this also outranks the random choice
    // for tiles converted by a super bomb.
    bool isHorizontal = level.player.previousSwipeDirection.x != 0;
    if (tile.isRemovedByHorizontalStripe) {
        isHorizontal = !*tile.isRemovedByHorizontalStripe;
    } else if (tile.activateStripeDirectionRandomly) {
        isHorizontal = level.supply.LooseRandom().Next(2) == 0;
    }
    const GridVector source = tile.currentHolder->gridCoord;
    Announce(tile);
    const int count = ClearLine(source, isHorizontal ? source.y : source.x, isHorizontal, tile.tileColor);
    level.progress.AddToScore(StatType::Stream, count, PuzzleGrid::GridToWorld(source));
}

void SpecialEffects::FireBomb(Tile& tile) {
    // Reads the old flag and sets it in one go, so a bomb that is hit again by another blast
    // neither explodes nor scores twice.
    if (std::exchange(tile.alreadyActivated, true)) return;
    const GridVector source = tile.currentHolder->gridCoord;
    Announce(tile);
    // A radius of 1 covers 3 by 3 cells, so at most 9 tiles are counted.
    const int count = ProcessBomb(source, tile.tileColor, 1);
    level.progress.AddToScore(StatType::Bomb, count, PuzzleGrid::GridToWorld(source));
}

void SpecialEffects::FireSuperBomb(Tile& tile) {
    if (std::exchange(tile.alreadyActivated, true)) return;
    Announce(tile);
    std::vector<Tile*> targets;
    if (tile.removeAllLettersFromBoard) {
        targets = level.grid.FindAllLetterTiles(true);
    } else {
        // No swap has chosen a colour, as when the super bomb is set off by another effect.
        if (tile.tileTypeToRemove == TileColor::Unset) tile.tileTypeToRemove = level.supply.GetRandomTileColor();
        targets = level.grid.FindTilesByType(tile.tileTypeToRemove);
        if (tile.convertTilesToMode != TileMode::Normal) {
            // By reference, because the list must hold the tile that ChangeTileTo returns, not the
            // one that was found.
            for (Tile*& target : targets) {
                target = &level.ChangeTileTo(*target->currentHolder, target->tileColor, tile.convertTilesToMode);
                target->activateStripeDirectionRandomly = tile.convertTilesToMode == TileMode::Striped;
            }
        }
    }
    // Scored before the list is moved into the routine, which leaves nothing here to count.
    level.progress.AddToScore(StatType::Gem, static_cast<int>(targets.size()),
                              PuzzleGrid::GridToWorld(tile.currentHolder->gridCoord));
    level.routines.Start(ProcessSuperBomb(&tile, std::move(targets)));
}

// The line is a row number when horizontal and a column number otherwise. It needn't pass through
// the source, which then only sets where the stripe starts and how the delays grow. A line off the
// board has no cells and gives 0.
int SpecialEffects::ClearLine(GridVector source, int line, bool isHorizontal, TileColor color) {
    // From {4, 5}, row 3 starts at {4, 3}: straight below the source.
    const GridVector start = isHorizontal ? GridVector{source.x, line} : GridVector{line, source.y};
    if (PuzzleGrid::IsOnBoard(start)) level.listener.StripeFired(start, isHorizontal, color);
    int count = 0;
    for (PlaceHolder* cell :
         isHorizontal ? level.grid.GetRowPlaceHolders(line) : level.grid.GetColumnPlaceHolders(line)) {
        const GridVector v = cell->gridCoord;
        const int distance = isHorizontal ? std::abs(v.x - source.x) : std::abs(v.y - source.y);
        // Comes before the test for a tile, since a blocker without one must feel the stripe too.
        if (cell->isBlockerPlaceHolder) level.OnMatchNeighbour(*cell);
        Tile* tile = cell->tile;
        if (!tile || tile->isLetterIndestructable) continue;
        // Must be set before Blast, as FireStripe reads it to turn a striped tile crosswise.
        tile->isRemovedByHorizontalStripe = isHorizontal;
        // A tile 3 cells away is hit after 0.24 seconds.
        Blast(*tile, color, distance * stripeSecondsPerCell);
        ++count;
    }
    return count;
}

void SpecialEffects::FireDoubleStripe(Tile& a, Tile& b) {
    const GridVector source = a.currentHolder->gridCoord;
    Announce(a);
    Announce(b);
    ClearLine(source, source.x, false, b.tileColor);
    ClearLine(source, source.y, true, a.tileColor);
    level.progress.AddToScore(StatType::DoubleStreamCombo, static_cast<int>(level.tilesForRemoval.size()),
                              PuzzleGrid::GridToWorld(source));
}

void SpecialEffects::FireDoubleBomb(Tile& a, Tile& b) {
    const GridVector source = a.currentHolder->gridCoord;
    Announce(a);
    Announce(b);
    // A radius of 2 covers 5 by 5 cells.
    ProcessBomb(source, a.tileColor, 2);
    level.progress.AddToScore(StatType::DoubleBombCombo, static_cast<int>(level.tilesForRemoval.size()),
                              PuzzleGrid::GridToWorld(source));
}

void SpecialEffects::FireStripeAndBomb(Tile& a, Tile& b) {
    // Either tile may be the bomb, but the blast is centred on the cell of the first.
    Tile& bomb = a.tileMode == TileMode::Bomb ? a : b;
    Tile& striped = a.tileMode == TileMode::Bomb ? b : a;
    const GridVector source = a.currentHolder->gridCoord;
    Announce(bomb);
    Announce(striped);
    // Three columns and then three rows. At the edge of the board one of them may lie outside, and
    // ClearLine takes nothing there. The cells where they cross are visited twice.
    for (int i : {-1, 0, 1}) ClearLine(source, source.x + i, false, striped.tileColor);
    for (int i : {-1, 0, 1}) ClearLine(source, source.y + i, true, striped.tileColor);
    level.progress.AddToScore(StatType::StreamBombCombo, static_cast<int>(level.tilesForRemoval.size()),
                              PuzzleGrid::GridToWorld(source));
}

void SpecialEffects::FireDoubleSuperBomb(Tile& a, Tile& b) {
    Announce(a);
    Announce(b);
    for (PlaceHolder& cell : level.grid.All()) {
        Tile* tile = cell.tile;
        if (!tile) continue;
        // A chain takes the whole hit: it breaks and the tile below it stays.
        if (cell.isChained) {
            level.BreakChain(cell);
        } else if (!tile->isLetterIndestructable) {
            level.listener.LightningStruck(&a, cell.gridCoord);
            // Goes first so that letters are scored and deselected before they are queued.
            DestroyedBySpecialEffect(*tile);
            level.QueueTileForDeletion(tile);
        }
    }
    // Blockers get a pass of their own, whether they hold a tile or not.
    for (PlaceHolder& cell : level.grid.Board()) {
        if (cell.holderType != PlaceHolderType::Blocker) continue;
        level.listener.LightningStruck(nullptr, cell.gridCoord);
        level.ReduceTiersLeft(cell);
    }
    level.progress.AddToScore(StatType::DoubleGemCombo, static_cast<int>(level.tilesForRemoval.size()),
                              PuzzleGrid::GridToWorld(a.currentHolder->gridCoord));
}

int SpecialEffects::ProcessBomb(GridVector source, TileColor color, int shellSize) {
    level.listener.BombExploded(source, color, shellSize);
    int count = 0;
    for (PlaceHolder* cell : level.grid.GetShellPlaceHolders(source, shellSize)) {
        if (!cell->tile || cell->tile->isLetterIndestructable) continue;
        Blast(*cell->tile, color, 0);
        ++count;
    }
    return count;
}

void SpecialEffects::Blast(Tile& tile, TileColor color, double delay) {
    const int delayTicks = delay > 0 ? level.Ticks(delay) : 0;
    // The listener gets the same two delays as the deletion, in ticks, so what is shown can keep
    // in step. A stripe 3 cells away hits after 0.24 seconds and the tile goes 0.3 seconds later.
    level.listener.HitByBlast(tile, {color, delayTicks, level.Ticks(removalSeconds)});
    StartDeletion(tile, delay, removalSeconds);
}

// A letter made in this very turn gains by the hit instead of leaving.
void SpecialEffects::StartDeletion(Tile& tile, double hitDelay, double removalDelay) {
    if (!tile.isConvertedToLetterJustNow) {
        level.routines.Start(DeleteTileLater(tile.currentHolder, hitDelay, removalDelay));
    } else if (tile.IsLetter()) {
        level.routines.Start(RaiseMultiplierLater(&tile, hitDelay));
    }
}

Routine SpecialEffects::RaiseMultiplierLater(Tile* tile, double delay) {
    // The grid uses Tile objects again with a new id, so after the wait the pointer alone wouldn't
    // prove that this is still the same letter.
    const int id = tile->id;
    if (delay > 0) co_await Seconds(delay);
    if (tile->id == id && tile->IsOnBoard()) level.letters.SetMultiplier(*tile, tile->multiplier + 1);
}

// Acts on whatever tile the cell holds at each step, but never on one that has only just appeared there.
Routine SpecialEffects::DeleteTileLater(PlaceHolder* cell, double hitDelay, double removalDelay) {
    // Held by the routine itself: it lasts through the waits and is released on every way out, the
    // early return included.
    BoardStateMachine::Hold hold = level.machine.HoldTransitions();
    if (IsFreshTileIn(*cell)) co_return;
    if (hitDelay > 0) co_await Seconds(hitDelay);
    if (!IsFreshTileIn(*cell)) DestroyedBySpecialEffect(*cell->tile);
    if (removalDelay > 0) co_await Seconds(removalDelay);
    if (!IsFreshTileIn(*cell)) level.QueueTileForDeletion(cell->tile);
}

Routine SpecialEffects::ProcessSuperBomb(Tile* superBomb, std::vector<Tile*> targets) {
    BoardStateMachine::Hold hold = level.machine.HoldTransitions();
    co_await Seconds(superBombLeadSeconds);
    for (Tile* target : targets) {
        PlaceHolder& cell = *target->currentHolder;
        // An indestructible letter is passed over, except in a chain, which can still be broken.
        // Skipped targets cost no time.
        if (target->isLetterIndestructable && !cell.isChained) continue;
        level.listener.LightningStruck(superBomb, cell.gridCoord);
        if (cell.isChained) {
            level.BreakChain(cell);
        } else {
            DestroyedBySpecialEffect(*target);
            // The hit is delayed by as much as the pause below, so the lightning is seen before
            // its tile goes. Ten targets take 0.3 + 10 * 0.05 = 0.8 seconds.
            StartDeletion(*target, superBombSecondsPerTile, 0);
        }
        co_await Seconds(superBombSecondsPerTile);
    }
    // Queued last, because each lightning starts from this tile. If its effect is run again,
    // alreadyActivated stops it.
    level.QueueTileForDeletion(superBomb);
    level.RemoveTiles();
}

void SpecialEffects::RemoveTilesOfColor(TileColor color) {
    level.routines.Start(RemoveOneByOne(level.grid.FindTilesByType(color)));
}

Routine SpecialEffects::RemoveOneByOne(std::vector<Tile*> targets) {
    BoardStateMachine::Hold hold = level.machine.HoldTransitions();
    for (Tile* target : targets) {
        // The routine pauses between targets, so a tile found at the start may have left the board
        // by its turn.
        if (!target->IsOnBoard()) continue;
        level.listener.LightningStruck(nullptr, target->currentHolder->gridCoord);
        DestroyedBySpecialEffect(*target);
        StartDeletion(*target, superBombSecondsPerTile, 0);
        co_await Seconds(superBombSecondsPerTile);
    }
    level.RemoveTiles();
    // While the flag is set, a hit raises the letter's multiplier instead of removing it. It has
    // to outlast the removal above, but left on it would spare the letter from later blasts as
    // well.
    for (Tile* target : targets) target->isConvertedToLetterJustNow = false;
}
