/*
 * Turns what the level reports into particles, flares, lightning and explosions. Most handlers
 * translate a cell to a world place and hand it to FXUtils, while pieces of tiles, ice and jelly
 * come from particle systems that are children of this object. Effects that must wait for a motion
 * on the board run as routines. A few handlers depend on earlier ones: letters gathered by
 * BecameLetter feed CreatedNewTile, SwapStarted decides how super bombs go off, and WordAccepted
 * opens the time in which Scored breaks letters.
 */
#include "play/board/BoardEffects.h"

#include <algorithm>
#include <cstdlib>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "engine/particles/ParticleSystem.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardView.h"
#include "play/board/ElementColors.h"
#include "play/board/LevelView.h"
#include "ui/effects/FXUtils.h"
#include "ui/text/Localization.h"

REGISTER(BoardEffects);

namespace {

constexpr int longestMatch = 9;
constexpr float secondsToRipple = 0.1f;
constexpr float secondsToFlare = 0.6f;
constexpr float secondsBetweenFrozen = 0.12f;

// Same row or column, fewer than nine cells apart. A cell is in line with itself, so the caller
// has to rule that out.
bool IsInLine(GridVector a, GridVector b) {
    return (a.x == b.x && std::abs(a.y - b.y) < longestMatch) || (a.y == b.y && std::abs(a.x - b.x) < longestMatch);
}

}  // namespace

void BoardEffects::Describe(Class<BoardEffects>&) {}

Vec2 BoardEffects::PlaceOf(GridVector cell) const { return Host().ToWorld(BoardLayout::PlaceOf(cell)); }

// Each element breaks into pieces of its own shape.
void BoardEffects::Shatter(GridVector cell, TileColor color, int count) {
    // Tiles whose colour is Unset have no shape of their own and leave no pieces.
    if (color < TileColor::Unset) Burst(NameOf(color), cell, count);
}

void BoardEffects::Burst(std::string_view name, GridVector cell, int count) {
    Object* pieces = Host().FindChild(name);
    auto* system = pieces ? pieces->Get<ParticleSystem>() : nullptr;
    // A name without a child or particle system shows nothing.
    if (!system) return;
    // The pieces belong to this object, so they take the board's own units, not the world place
    // that FXUtils is given.
    pieces->SetPosition(BoardLayout::PlaceOf(cell));
    system->Emit(count);
}

void BoardEffects::EnteredState(TilePuzzleStateID newState) {
    state = newState;
    if (IsPrefilling()) isWordFlying = false;  // the last level may have been left before it landed
    // Letters from an earlier pass belong to other matches and must not send particles to this
    // pass's new tiles.
    if (state == TilePuzzleStateID::ProcessTilesState) freshLetters.clear();
}

void BoardEffects::SwapStarted(const Tile& a, const Tile& b, SwapResult) {
    // Kept from the swap, because each bomb reports its activation by itself later.
    hasSwappedSuperBombs = a.tileMode == TileMode::SuperBomb && b.tileMode == TileMode::SuperBomb;
}

void BoardEffects::BecameLetter(const Tile& tile) {
    // Letters laid with the board or made by a shuffle come from no match.
    if (IsPrefilling() || state == TilePuzzleStateID::ShuffleTiles) return;
    const GridVector cell = tile.currentHolder->gridCoord;
    // The colour from before the change is what a new special tile has in common with its match.
    freshLetters.push_back({cell, tile.prevTileColorBeforeConvertingToLetter});
}

// A match of four or more gives its force to the new tile.
void BoardEffects::CreatedNewTile(const Tile& tile) {
    FXUtils* effects = FXUtils::Find();
    if (!effects || !tile.IsSpecial() || state != TilePuzzleStateID::ProcessTilesState) return;
    const GridVector cell = tile.currentHolder->gridCoord;
    for (const FreshLetter& match : freshLetters) {
        // A new tile without a colour takes every fresh letter in line with it; a coloured one
        // takes only letters that had its colour. A blue tile at (4, 2) draws from a once blue
        // letter at (2, 2), but not from a red one there or a blue one at (3, 3).
        const bool isOfMatch = tile.tileColor == TileColor::Unset || tile.tileColor == match.color;
        if (isOfMatch && match.cell != cell && IsInLine(match.cell, cell)) {
            effects->SpawnParticles(PlaceOf(match.cell), PlaceOf(cell), ColorOf(match.color));
        }
    }
    effects->CreateFlareAt(PlaceOf(cell), PaleColorOf(tile.tileColor), secondsToFlare);
}

// The letters of a word break as they score.
void BoardEffects::TakenOffBoard(const Tile& tile) {
    // Letters of the last word are left out here because Scored breaks them; otherwise they would
    // break twice.
    if (!tile.IsLetter()) {
        Shatter(tile.currentHolder->gridCoord, tile.tileColor, 10);
    } else if (!tile.isLetterPartOfLastWord) {
        BreakLetter(tile);
    }
}

void BoardEffects::ActivatedSpecialTile(const Tile& tile) {
    FXUtils* effects = FXUtils::Find();
    if (!effects) return;
    const Vec2 place = PlaceOf(tile.currentHolder->gridCoord);
    if (tile.tileMode == TileMode::SuperBomb && hasSwappedSuperBombs) {  // they strike at once
        // Both bombs report, but only one with a comboPartner shows the explosion.
        if (tile.comboPartner) effects->CreateBigBombExplosion(place, ColorOf(TileColor::Yellow));
    } else if (tile.tileMode == TileMode::SuperBomb) {
        effects->CreateSparksFromOutOfScreen(place);
    }
    // A bomb paired with a striped tile gets the big explosion at once, whatever its radius.
    if (tile.tileMode == TileMode::Bomb && tile.comboPartner && tile.comboPartner->tileMode == TileMode::Striped) {
        effects->CreateBigBombExplosion(place, ColorOf(tile.tileColor));
    }
}

void BoardEffects::StripeFired(GridVector cell, bool isHorizontal, TileColor color) {
    if (FXUtils* effects = FXUtils::Find()) effects->CreateStripeEffect(PlaceOf(cell), ColorOf(color), isHorizontal);
}

void BoardEffects::HitByBlast(const Tile& tile, const BlastHit& hit) {
    Start(Spark(tile.currentHolder->gridCoord, hit));
}

// The cell and the hit are copied, since the tile may be gone from the board when the delay ends.
Routine BoardEffects::Spark(GridVector cell, BlastHit hit) {
    constexpr int pieces = 3;
    if (hit.delayTicks > 0) co_await Seconds(hit.delayTicks * TilePuzzleController::tickSeconds);
    Shatter(cell, hit.color, pieces);
}

void BoardEffects::BombExploded(GridVector cell, TileColor color, int radius) { Start(GoOff(cell, color, radius)); }

Routine BoardEffects::GoOff(GridVector cell, TileColor color, int radius) {
    // The flash waits until the tile's own motion of going off is over. FXUtils is looked up after
    // the wait, not held across it.
    co_await Seconds(TileView::secondsToGoOff);
    FXUtils* effects = FXUtils::Find();
    if (!effects) co_return;
    if (radius > 1) {
        effects->CreateBigBombExplosion(PlaceOf(cell), ColorOf(color));
    } else {
        effects->CreateBombExplosion(PlaceOf(cell), ColorOf(color));
    }
    if (BoardView* view = Host().Get<BoardView>()) view->RippleAt(cell, secondsToRipple);
}

void BoardEffects::LightningStruck(const Tile* from, GridVector cell) {
    FXUtils* effects = FXUtils::Find();
    if (!effects) return;
    // Without a tile to come from, the lightning strikes from above.
    if (from) {
        effects->CreateLightning(PlaceOf(from->currentHolder->gridCoord), PlaceOf(cell));
    } else {
        effects->CreateLightningFromGod(PlaceOf(cell));
    }
    FlareAt(cell);
}

// Lightning jumps from one to the next as they are read, and leaves ice behind.
void BoardEffects::LetterTimeStopped(std::span<Tile* const> letters) {
    NotificationCenter::Post(NotificationType::EncouragePlayer, std::string_view("feedback.clocksStopped"));
    std::vector<GridVector> cells;
    for (const Tile* letter : letters) cells.push_back(letter->currentHolder->gridCoord);
    const int onwards = Localization::ReadsFromTheRight() ? -1 : 1;
    // Sorts from the top row down, and within a row in reading direction. From (2, 5), (0, 5) and
    // (1, 7) it makes (1, 7), (0, 5), (2, 5), or (1, 7), (2, 5), (0, 5) when read from the right.
    std::ranges::sort(cells, {}, [onwards](GridVector cell) { return std::pair(-cell.y, onwards * cell.x); });
    float delay = 0;
    for (const GridVector cell : cells) {
        // The delays 0, 0.12, 0.24 and so on keep step with the waits in StrikeInTurn, so each
        // letter freezes as the lightning reaches it.
        if (BoardView* view = Host().Get<BoardView>()) view->Freeze(cell, delay);
        delay += secondsBetweenFrozen;
    }
    // The routine takes over the list, so this must come after the loop that reads it.
    Start(StrikeInTurn(std::move(cells)));
}

Routine BoardEffects::StrikeInTurn(std::vector<GridVector> cells) {
    for (std::size_t i = 0; i < cells.size(); ++i) {
        FXUtils* effects = FXUtils::Find();
        if (!effects) co_return;
        const Vec2 place = PlaceOf(cells[i]);
        // The first bolt comes from above, and each later one starts at the letter struck before.
        i == 0 ? effects->CreateLightningFromGod(place) : effects->CreateLightning(PlaceOf(cells[i - 1]), place);
        effects->CreateFrostEffect(place);
        co_await Seconds(secondsBetweenFrozen);
    }
}

void BoardEffects::WinStreakStruck(GridVector cell) {
    if (FXUtils* effects = FXUtils::Find()) effects->CreateLightningFromWinStreak(PlaceOf(cell));
    FlareAt(cell);
}

void BoardEffects::FlareAt(GridVector cell) {
    FXUtils* effects = FXUtils::Find();
    const Tile* struck = LevelView::Current()->Level()->grid.GetTile(cell);
    // An empty cell still flares, in the default colour.
    if (effects) effects->CreateFlareAt(PlaceOf(cell), struck ? PaleColorOf(struck->tileColor) : Color{});
}

void BoardEffects::ChainBroke(const PlaceHolder& cell) {
    if (FXUtils* effects = FXUtils::Find()) effects->CreateChainExplosion(PlaceOf(cell.gridCoord));
}

void BoardEffects::BlockerHit(const PlaceHolder& cell) {
    FXUtils* effects = FXUtils::Find();
    // Jelly in the cell means that ice was hit, not a crate. A crate gives dust only when its last
    // tier is gone.
    if (cell.jellyTiers > 0) {
        Start(BreakIce(cell.gridCoord));
    } else if (effects && cell.tiersLeft == 0) {
        effects->CreateBlockerDustEffect(PlaceOf(cell.gridCoord));
    }
}

Routine BoardEffects::BreakIce(GridVector cell) {
    // The pieces fly once the jelly's ice has had time to crack.
    co_await Seconds(JellyView::secondsToCrack);
    Burst("Ice", cell, 16);
    if (FXUtils* effects = FXUtils::Find()) effects->CreateFlareAt(PlaceOf(cell), Color::FromHex(0xc9efff));
}

void BoardEffects::JellyHit(const PlaceHolder& cell) {
    // The last tier bursts into more pieces than those before it. Jelly laid while the board is
    // filled shows none.
    if (!IsPrefilling()) Burst("Jelly", cell.gridCoord, cell.jellyTiers == 0 ? 14 : 8);
}

void BoardEffects::LetterBecameBlocker(const PlaceHolder& cell) {
    if (FXUtils* effects = FXUtils::Find()) effects->CreateLetterTileBreakEffect(PlaceOf(cell.gridCoord));
}

void BoardEffects::WordAccepted(std::string_view) { isWordFlying = true; }
void BoardEffects::WordMatched(std::string_view) { isWordFlying = false; }

// The letters of a word score one by one as they land on their tiles.
void BoardEffects::Scored(const ScoreGain& gain) {
    FXUtils* effects = FXUtils::Find();
    // Only gains for letters count, and only while a word is flying; other scores have no letter
    // to break.
    if (!effects || gain.statType < StatType::Letter_A || !isWordFlying) return;
    const Vec2 place = BoardLayout::FromRules(gain.position);
    effects->CreateLetterExplosion(Host().ToWorld(place));
    const auto& leaving = LevelView::Current()->Level()->tilesForRemoval;
    // Empty when the place is off the board; it then equals no tile's cell, and the search finds
    // nothing.
    const auto cell = BoardLayout::CellAt(place);
    const auto letter =
        std::ranges::find_if(leaving, [&](auto* tile) { return tile->currentHolder->gridCoord == cell; });
    if (letter == leaving.end()) return;  // a joker
    const Tile* tile = *letter;
    BreakLetter(*tile);
    if (tile->multiplier > 1) {
        NotificationCenter::Post(NotificationType::CreateMultiplierNotificationForTile, tile);
    }
}

void BoardEffects::BreakLetter(const Tile& letter) {
    FXUtils* effects = FXUtils::Find();
    if (!effects) return;
    const Vec2 place = PlaceOf(letter.currentHolder->gridCoord);
    if (!letter.isCrewEvent) return effects->CreateLetterTileBreakEffect(place);
    effects->CreateLetterTileCrewEventEffect(place, LevelView::Current()->Level()->start.crewColors[0]);
    NotificationCenter::Post(NotificationType::CrewLetterBroke, place);
}

void BoardEffects::Reached(LevelMoment moment) {
    FXUtils* effects = FXUtils::Find();
    if (!effects) return;
    if (moment == LevelMoment::MovesBonus) effects->ShowGodRays(true);
    // Either moment ends the rays, so they go out even if Won comes without ShakeOffTiles.
    if (moment == LevelMoment::ShakeOffTiles || moment == LevelMoment::Won) effects->ShowGodRays(false);
    if (moment == LevelMoment::Won) effects->FireFireworks(2, 0.1f, 0.3f);
}
