/*
 * Shows the level's tiles and all that lies on them. Each tile gets a view when it is created; the
 * level's calls start motions on these views, Advance moves them on, and Draw paints them in
 * layers between jelly, obstacles and marks. A view outlives its tile until its exit has played,
 * so lookups skip views that are leaving. Show has to come first, because most of the level's
 * calls use the level without a check.
 */
#include "play/board/BoardView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "board/TilePuzzleController.h"
#include "engine/animation/Noise.h"
#include "engine/draw/Bounds.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardPanel.h"
#include "player/stats/StatsManager.h"

REGISTER(BoardView);

namespace {

// Space set aside, not a limit. Pointers and references to views hold until the list next grows or
// shrinks.
constexpr std::size_t mostTilesShown = 256;
constexpr float leaveSeconds = 0.22f;
constexpr float secondsBeforeWander = 1.5f;
constexpr float returnSeconds = 0.5f;
constexpr float secondsToCharge = 0.6f;  // a special tile takes in what its match gives
constexpr float secondsBetweenHintedLetters = 0.25f;
constexpr float reachOfHint = 0.24f * BoardLayout::cellSize;

float SecondsOf(int ticks) { return static_cast<float>(ticks * TilePuzzleController::tickSeconds); }
Affine At(Vec2 place, float size = 1) { return Affine::Make(place, 0, {size, size}); }

}  // namespace

void BoardView::Show(TilePuzzleController* newLevel) {
    level = newLevel;
    views.clear();
    views.reserve(mostTilesShown);
    waves.Calm();
    hintsShown = 0;
    lesson.Show(nullptr);
    jelly.Lay();
    blockers.Lay();
    selected.reset();
    picked.reset();
    // Set outright together with the lights, so a new level doesn't fade in from the shade of the
    // last one.
    isInShade.fill(false);
    lights.fill(1);
    replacedPlace.reset();
    areTilesAlreadyThere = true;
    shuffleAge = -1;
    isThrownOff = false;
    tiles = nullptr;
    if (auto* panel = Host().GetInChildren<BoardPanel>(Search::All)) panel->Lay(level ? &level->grid : nullptr);
    if (!level) return;
    // Stays null without a level; Draw returns before it would need it.
    tiles = std::make_unique<TilePainter>(level->start);
}

bool BoardView::HasJelly() const { return level->levelTemplate.cellTemplates != CellTemplates::Plain; }

const TileView* BoardView::ViewOf(int tileId) const {
    // A tile that is leaving may still be in the list, and must not receive what is meant for the
    // living.
    const auto found =
        std::ranges::find_if(views, [=](const TileView& view) { return view.Id() == tileId && !view.IsLeaving(); });
    return found == views.end() ? nullptr : &*found;
}

// It stands out as soon as it is touched.
void BoardView::SetSelected(std::optional<GridVector> cell) {
    // The same cell again changes nothing, so it doesn't end a hint either.
    if (selected == cell) return;
    for (TileView& view : views) {
        view.Choose(false);
        view.EndHint();  // whoever touches tiles has an idea
    }
    selected = cell;
    if (TileView* chosen = selected ? FindAt(*selected) : nullptr) chosen->Choose(true);
}

TileView* BoardView::FindAt(GridVector cell) {
    const Tile* tile = level->grid.GetTile(cell);
    return tile ? Find(*tile) : nullptr;
}

// --- What the level tells

void BoardView::EnteredState(TilePuzzleStateID state) {
    if (state != TilePuzzleStateID::PrefillTiles) areTilesAlreadyThere = false;
    // A negative age means that no shuffle is under way.
    if (state != TilePuzzleStateID::ShuffleTiles) shuffleAge = -1;
    if (state == TilePuzzleStateID::DropTiles) swapWave.End();
}

// The upper edge of the column as it is laid, a little inside.
float BoardView::EntranceOf(int column) const {
    // Goes down from the top row to the first cell that holds tiles; a column without one ends at
    // row 0.
    int row = PuzzleGrid::rows - 1;
    while (row > 0 && !level->grid.GetPlaceHolder({column, row}).HoldsTiles()) --row;
    // Half a cell reaches the cell's own edge, so this lies 0.07 of a cell above it.
    return BoardLayout::PlaceOf({column, row}).y + 0.57f * BoardLayout::cellSize;
}

void BoardView::CreatedNewTile(const Tile& tile) {
    const GridVector cell = tile.currentHolder->gridCoord;
    const Vec2 place = BoardLayout::PlaceOf(cell);
    // TileLeft stores the place just before the successor is created. Taking it out here keeps it
    // from being used for a later tile.
    const std::optional<Vec2> origin = std::exchange(replacedPlace, std::nullopt);
    TileView& view = views.emplace_back(tile, place);
    // The order matters: a tile dealt in a shuffle may be special as well, yet has to glide from
    // its predecessor's place.
    if (shuffleAge >= 0 && origin) {
        isDealt = true;
        view.Appear(-1);  // it is the one that swam there
        view.motion = TileMotion(*origin);
        view.motion.Glide(place, returnSeconds, Ease::easeOutCubic);
    } else if (areTilesAlreadyThere) {
        // Tiles appear in a wave from the upper left: the top cell of column 0 waits 0.025
        // seconds, and the cell three columns right and two rows down from it waits 0.15.
        view.Appear(0.025f * static_cast<float>(cell.x + PuzzleGrid::rows - cell.y));
    } else if (tile.currentHolder->IsBuffer()) {
        // A buffer cell's tile comes into sight at the column's entrance, not where it was
        // created.
        view.Enter(EntranceOf(cell.x));
    } else if (tile.IsSpecial()) {
        view.Emerge();
        view.Punch(secondsToCharge);
    } else {
        view.Appear(0);
    }
}

void BoardView::TileFalls(const Tile& tile, const TileFall& fall) {
    TileView* view = Find(tile);
    if (!view) return;
    std::array<Vec2, LevelTemplate::rows + 1> nodes;
    // A path longer than the array is cut to its first nodes; the jelly below is then told of the
    // last node kept.
    const std::size_t count = std::min(nodes.size(), fall.path.size());
    std::transform(fall.path.begin(), fall.path.begin() + static_cast<std::ptrdiff_t>(count), nodes.begin(),
                   BoardLayout::PlaceOf);
    view->motion.Fall(std::span(nodes).first(count), SecondsOf(fall.delayTicks), SecondsOf(fall.fallTicks));
    if (count > 0) jelly.TileLands(fall.path[count - 1], SecondsOf(fall.delayTicks + fall.fallTicks));
}

// Others may move into its cell before it leaves. The letters of a word wait for their copies to land.
void BoardView::TakenOffBoard(const Tile& tile) {
    TileView* view = Find(tile);
    if (!view || tile.isLetterPartOfLastWord) return;
    if (tile.tileMode == TileMode::Bomb) {
        view->GoOff();
    } else {
        view->Leave(leaveSeconds);
    }
}

void BoardView::TileLeft(const Tile& tile, TileExit exit) {
    TileView* view = Find(tile);
    if (!view) return;
    // Read before the view leaves, wherever the tile has drifted to, so that the new one starts
    // from the same spot.
    if (exit == TileExit::Replaced) replacedPlace = view->motion.Place();
    const bool isAnotherThere = exit == TileExit::Replaced || exit == TileExit::BecameBlocker;
    // No time is given if something else takes its place at once, or both would be seen there.
    view->Leave(isAnotherThere ? 0 : leaveSeconds);
}

void BoardView::SwapStarted(const Tile& a, const Tile& b, SwapResult outcome) {
    // Comes before the search for views, as the turning of letters is timed by this wave even if a
    // view is missing.
    swapWave.Begin(a, b);
    for (TileView& view : views) view.EndHint();
    TileView* first = Find(a);
    TileView* second = Find(b);
    if (!first || !second) return;
    first->Cross();
    const float leg = level->start.settings.TileSwapTime;
    // Both places are read before either glide begins, so each tile heads for where the other
    // stood.
    const Vec2 placeOfFirst = first->motion.Place();
    const Vec2 placeOfSecond = second->motion.Place();
    if (outcome == SwapResult::Failed) {
        // The way there and back takes two legs together, as long as a swap that succeeds.
        first->motion.GlideAndReturn(placeOfSecond, 2 * leg);
        second->motion.GlideAndReturn(placeOfFirst, 2 * leg);
        first->Refuse();
        second->Refuse();
    } else {
        // There when the rules say so, then a little beyond and back.
        first->motion.Glide(placeOfSecond, 2 * leg, Ease::easeOutBack);
        second->motion.Glide(placeOfFirst, 2 * leg, Ease::easeOutBack);
    }
}

void BoardView::BecameLetter(const Tile& tile) {
    TileView* view = Find(tile);
    // Letters that are dealt at the start or in a shuffle show no turn, just as BoardSounds lets
    // them make no sound.
    if (!view || areTilesAlreadyThere || shuffleAge >= 0) return;
    const auto steps = static_cast<float>(swapWave.StepsTo(tile.currentHolder->gridCoord));
    view->turn.Begin(steps * SwapWave::secondsForEach);
}

// A swap is hinted by its one tile: it and its neighbour lean towards each other. By turns with it, newcomers see that
// letters make words.
void BoardView::HintShown(std::span<const Tile* const> hinted) {
    constexpr int levelsOfNewcomers = 3;
    const bool isWritingAWord = std::ranges::any_of(views, [](auto& view) { return view.Shown().isLetterSelected; });
    if (isWritingAWord) return;
    const auto swap = level->matcher.GetHint();
    // If the hinted tile isn't the one the matcher would swap, the hint is meant for a word.
    if (!swap || hinted.size() != 1 || hinted[0]->currentHolder->gridCoord != swap->holder) return HintAtWord(hinted);

    const StatsManager* stats = StatsManager::Find();
    // Counted for every player, since the increment comes first. With 0 to 2 levels completed, the
    // second, fourth and sixth swap hints become words.
    if (++hintsShown % 2 == 0 && stats && stats->NumOfLevelsCompleted() < levelsOfNewcomers) {
        const std::vector<const Tile*> word = level->hints.FindWord();
        // If no word can be made, the swap is shown after all.
        if (!word.empty()) return HintAtWord(word);
    }
    const Vec2 way = BoardLayout::PlaceOf(swap->holder + swap->direction) - BoardLayout::PlaceOf(swap->holder);
    // The tile leans 0.24 of the way to its neighbour, and the neighbour half as far towards it.
    const Vec2 lean = way * (reachOfHint / BoardLayout::cellSize);
    if (TileView* view = FindAt(swap->holder)) view->ShowHint(lean, 3);
    if (TileView* view = FindAt(swap->holder + swap->direction)) view->ShowHint(lean * -0.5f, 3);
}

// Its letters rise in turn.
void BoardView::HintAtWord(std::span<const Tile* const> letters) {
    float delay = 0;
    for (const Tile* tile : letters) {
        if (TileView* view = Find(*tile)) view->ShowHint({0, reachOfHint}, 1, delay);
        // Grows even if a tile has no view, so the rhythm holds: four letters start at 0, 0.25,
        // 0.5 and 0.75 seconds.
        delay += secondsBetweenHintedLetters;
    }
}

// The tiles around lean away.
void BoardView::BombExploded(GridVector cell, TileColor, int radius) {
    constexpr float reach = 6;
    for (TileView& view : views) {
        const Vec2 away = view.motion.Place() - BoardLayout::PlaceOf(cell);
        const float distance = away.Length() / BoardLayout::cellSize;
        // The lower bound leaves out the tile in the middle and keeps the division below from
        // meeting a length of zero. With radius 2, a tile 3 cells away still leans and one 4 cells
        // away doesn't.
        if (distance > 0.5f && distance < static_cast<float>(radius) + 1.5f) {
            // The push has the same length at any distance.
            view.Recoil(away * (reach / away.Length()));
        }
    }
}

// What is hit glows until it breaks, so that everyone sees who did it.
void BoardView::HitByBlast(const Tile& tile, const BlastHit& hit) {
    if (TileView* view = Find(tile)) view->Heat(SecondsOf(hit.delayTicks), SecondsOf(hit.breakTicks));
}

void BoardView::ChainBroke(const PlaceHolder& cell) {
    if (TileView* view = FindAt(cell.gridCoord)) view->Punch();
}

void BoardView::BlockerHit(const PlaceHolder& cell) {
    blockers.Hit(cell);
    if (cell.jellyTiers > 0) jelly.IceBroke(cell);
}

void BoardView::Reached(LevelMoment moment) {
    if (moment == LevelMoment::Shuffling) shuffleAge = 0, isDealt = false;
    if (moment == LevelMoment::ShakeOffTiles) ThrowOff(true);
    if (moment == LevelMoment::ShakeOffMatch3Tiles) ThrowOff(false);
}

// --- Motion

// Chains go where their tiles go; blockers fall on their own.
void BoardView::ThrowOff(bool withLetters) {
    for (TileView& view : views) {
        if (!view.IsLeaving() && (withLetters || !view.Shown().IsLetter())) view.motion.ThrowOff();
    }
    // The two shake-offs may both come in one level, but the blockers are thrown once. The flag
    // stays set until the next Show and also changes how chains and obstacles are drawn.
    if (!std::exchange(isThrownOff, true)) blockers.ThrowOff(level->grid);
}

// While the tiles are shuffled they swim about the middle of the board.
void BoardView::Wander(float seconds) {
    if (shuffleAge < 0) return;
    shuffleAge += seconds;
    // Ends with the first tile that is dealt, so that wandering doesn't pull at those gliding
    // home.
    if (shuffleAge < secondsBeforeWander || isDealt) return;
    // Keeps the pace independent of the frame rate: a frame of 1/30 second covers a tenth of the
    // way, and two of 1/60 about 5.1 percent each, which comes to the same.
    const float share = 1 - std::pow(0.9f, seconds * 30);
    for (TileView& view : views) {
        const Tile& tile = view.Shown();
        // Cages and chained tiles hold their cells in a shuffle.
        if (view.IsLeaving() || view.motion.IsMoving() || tile.IsCage() || tile.currentHolder->isChained) continue;
        // The id moves each tile to another part of the noise, so they don't swim as one.
        const float phase = shuffleAge * 3 + static_cast<float>(view.Id()) * 7.31f;
        const Vec2 target{(Noise(phase, phase + 134.31f) - 0.5f) * 900, (Noise(phase + 523.21f, phase) - 0.5f) * 900};
        view.motion.Drift(Lerp(view.motion.Place(), target, share));
    }
}

void BoardView::PutInLight(const std::optional<std::vector<GridVector>>& cells) {
    // No value lights the whole board, whereas an empty list puts all of it in shade. The cells'
    // lights fade towards this in Advance.
    isInShade.fill(cells.has_value());
    for (TileView& view : views) view.Shade(cells.has_value());
    if (!cells || !level) return;
    for (TileView& view : views) view.EndHint();
    for (const GridVector cell : *cells) {
        isInShade[BoardLayout::IndexOf(cell)] = false;
        if (TileView* lit = FindAt(cell)) lit->Shade(false);
    }
}

void BoardView::PickOut(std::optional<GridVector> cell) {
    for (TileView& view : views) view.PickOut(false);
    picked = level ? cell : std::nullopt;
    // Starts the growth of the glow and the rim anew, even if the same cell is picked again.
    pickedAge = 0;
    if (TileView* view = picked ? FindAt(*picked) : nullptr) view->PickOut(true);
}

void BoardView::Freeze(GridVector letter, float delay) {
    if (TileView* view = FindAt(letter)) view->Freeze(delay);
}

void BoardView::TutorialStepBegan(const TutorialStep& step) {
    lesson.Show(&step);
    // Here the empty braces mean no value, so everything is lit.
    if (step.playsOn || step.actionType == TutorialStep::ActionType::MessageOnly) return PutInLight({});
    PutInLight(WithWhatBreaksBeside(step.highlightTiles));
}

// A match wears down crates beside it: a lesson shows them, too.
std::vector<GridVector> BoardView::WithWhatBreaksBeside(const std::vector<GridVector>& cells) const {
    std::vector<GridVector> all = cells;
    for (const PlaceHolder& cell : std::as_const(level->grid).Board()) {
        const auto isBeside = [&cell](GridVector lit) {
            // A sum of exactly 1 leaves out diagonals and the cell itself.
            return std::abs(lit.x - cell.gridCoord.x) + std::abs(lit.y - cell.gridCoord.y) == 1;
        };
        // Compared with the given cells, not with the growing list, or the light would spread from
        // crate to crate. A crate that was given already may be added twice, which does no harm in
        // PutInLight.
        if (cell.tiersLeft > 0 && std::ranges::any_of(cells, isBeside)) all.push_back(cell.gridCoord);
    }
    return all;
}

void BoardView::TutorialStepEnded() {
    lesson.Show(nullptr);
    PutInLight({});
}

void BoardView::Advance(float seconds) {
    age += seconds;
    pickedAge += seconds;
    for (std::size_t i = 0; i < lights.size(); ++i) {
        lights[i] = TileView::Approach(lights[i], isInShade[i] ? TileView::fadedLight : 1, seconds);
    }
    lesson.Advance(seconds);
    blockers.Advance(seconds);
    // The level is checked first because HasJelly reads it.
    if (level && HasJelly()) jelly.Advance(seconds, level->grid);
    for (TileView& view : views) view.Advance(seconds);
    // Follows the views' advance, so one whose exit ends in this frame is not drawn again.
    std::erase_if(views, [](const TileView& view) { return view.IsLeaving() && view.IsGone(); });
    Wander(seconds);
    waves.Advance(seconds, views, level && level->player.IsAwaited());
}

// --- Drawing

void BoardView::Draw(Batcher& batcher) {
    if (!level) return;
    Painter painter(batcher);
    // Painted from the bottom up. Tiles raised above the others come after the marks, and the
    // obstacle of the picked cell after them, as its tile would hide it. Obstacles that have been
    // thrown off pass in front of everything.
    if (HasJelly()) jelly.DrawBeds(painter, level->grid, lights);
    lesson.Draw(painter);
    DrawTurns(painter);
    DrawTiles(painter, false);
    if (HasJelly()) jelly.DrawDrops(painter, level->grid, lights);
    if (!isThrownOff) DrawObstacles(painter);
    DrawSelection(painter);
    DrawPicked(painter);
    DrawTiles(painter, true);
    if (picked) DrawObstacle(painter, std::as_const(level->grid).GetPlaceHolder(*picked));
    if (isThrownOff) DrawObstacles(painter);
}

void BoardView::DrawTurns(Painter& painter) {
    for (const TileView& view : views) tiles->DrawTurn(painter, view);
}

void BoardView::DrawTiles(Painter& painter, bool above) {
    const auto isInTurn = [above](const TileView& view) { return view.IsAbove() == above; };
    // In a heap the tiles overlap, so each gets its lettering right after its body; otherwise the
    // letters of covered tiles would show on top. In order on the board, all bodies come first and
    // then all lettering.
    const bool isHeap = shuffleAge >= secondsBeforeWander;
    for (const TileView& view : views) {
        if (!isInTurn(view)) continue;
        tiles->DrawBody(painter, view);
        if (isHeap) tiles->DrawLettering(painter, view);
    }
    if (isHeap) return;
    for (const TileView& view : views) {
        if (isInTurn(view)) tiles->DrawLettering(painter, view);
    }
}

void BoardView::DrawObstacles(Painter& painter) {
    for (const PlaceHolder& cell : std::as_const(level->grid).Board()) {
        // The picked cell's obstacle is left for Draw, which paints it above the raised tiles.
        if (cell.gridCoord != picked) DrawObstacle(painter, cell);
    }
}

void BoardView::DrawObstacle(Painter& painter, const PlaceHolder& cell) {
    if (cell.isChained) DrawChain(painter, cell);
    if (cell.tiersLeft > 0) DrawBlocker(painter, cell);
}

Color BoardView::LightOn(const PlaceHolder& cell) const {
    // Dims all three colour channels alike and leaves the obstacle opaque.
    const float light = lights[BoardLayout::IndexOf(cell.gridCoord)];
    return {light, light, light, 1};
}

void BoardView::DrawPicked(Painter& painter) {
    if (!picked) return;
    static const Image rim("pickedTile"), lamp("glow");
    // Runs from 0 to 1 in 0.2 seconds and then stays: after 0.1 seconds the glow has half of its
    // final strength.
    const float share = std::min(pickedAge / 0.2f, 1.0f);
    const Affine place = At(BoardLayout::PlaceOf(*picked), Eased(Ease::easeOutBack, 0.8f, 1.0f, share));
    picture.image = lamp;
    painter.Draw(picture, place * At({}, 2.6f), Color::FromHex(0xffe9a8).WithAlpha(0.75f * share));
    picture.image = rim;
    painter.Draw(picture, place * At({}, 1 + 0.02f * std::sin(pickedAge * 4)));
}

void BoardView::DrawChain(Painter& painter, const PlaceHolder& cell) {
    static const Image chain("chain");
    // A chain follows its tile when that is thrown off or picked; otherwise it stays at its cell,
    // even while the tile moves.
    const TileView* held = isThrownOff || cell.gridCoord == picked ? FindAt(cell.gridCoord) : nullptr;
    // Once the tile's view is gone, its chain goes with it. A picked cell without a view still
    // shows the chain in place.
    if (isThrownOff && !held) return;
    picture.image = chain;
    painter.Draw(picture, held ? held->Pose() : At(BoardLayout::PlaceOf(cell.gridCoord)), LightOn(cell));
}

void BoardView::DrawBlocker(Painter& painter, const PlaceHolder& cell) {
    const Color light = LightOn(cell);
    blockers.Draw(painter, cell, cell.gridCoord == picked ? TileView::pickedSize : 1, light);
    // A thrown blocker flies without its glint and the mark of its tiers.
    if (blockers.IsThrown(cell)) return;
    if (cell.IsInIce()) jelly.DrawGlint(painter, cell, light.r);
    if (cell.tiersLeft > 1) tiles->DrawTiers(painter, cell.tiersLeft, blockers.PlaceOf(cell), light);
}

void BoardView::DrawSelection(Painter& painter) {
    if (!selected) return;
    static const Image frame("selection");
    picture.image = frame;
    // Swells and shrinks between 0.96 and 1.04 of its size, about once in 0.8 seconds.
    painter.Draw(picture, At(BoardLayout::PlaceOf(*selected), 1 + 0.04f * std::sin(age * 8)));
}

Rect BoardView::Bounds() { return AreaAround({2 * BoardLayout::halfBoard, 2 * BoardLayout::halfBoard}, {0.5f, 0.5f}); }

void BoardView::Describe(Class<BoardView>& c) { c.Include<Drawable>(); }
