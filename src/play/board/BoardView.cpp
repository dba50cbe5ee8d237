#include "play/board/BoardView.h"

#include <algorithm>
#include <utility>

#include "board/TilePuzzleController.h"
#include "engine/animation/Noise.h"
#include "engine/base/Random.h"
#include "engine/draw/Bounds.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardPanel.h"
#include "player/stats/StatsManager.h"

REGISTER(BoardView);

namespace {

constexpr std::size_t mostTilesShown = 256;
constexpr float leaveSeconds = 0.22f;
constexpr float secondsBetweenRings = 0.05f;
constexpr int lastRing = 11;
constexpr float secondsBeforeWander = 1.5f;
constexpr float returnSeconds = 0.5f;
constexpr float secondsToCharge = 0.6f;  // a special tile takes in what its match gives
constexpr float secondsBetweenHintedLetters = 0.25f;
constexpr float reachOfHint = 0.24f * BoardLayout::cellSize;

float SecondsOf(int ticks) { return static_cast<float>(ticks * TilePuzzleController::tickSeconds); }
std::size_t IndexOf(const PlaceHolder& cell) {
    return static_cast<std::size_t>(cell.gridCoord.x + cell.gridCoord.y * PuzzleGrid::columns);
}
Affine At(Vec2 place, float size = 1) { return Affine::Make(place, 0, {size, size}); }

}  // namespace

void BoardView::Show(TilePuzzleController* newLevel) {
    level = newLevel;
    views.clear();
    views.reserve(mostTilesShown);
    ripples.clear();
    hintsShown = 0;
    taught = nullptr;
    jelly.Lay();
    hitAges.fill(10);
    bornAges.fill(10);
    selected.reset();
    picked.reset();
    isInShade.fill(false);
    lights.fill(1);
    replacedPlace.reset();
    areTilesAlreadyThere = true;
    shuffleAge = -1;
    isThrownOff = false;
    fallingBlockers.fill(std::nullopt);
    tiles = nullptr;
    if (auto* panel = Host().GetInChildren<BoardPanel>(Search::All)) panel->Lay(level ? &level->grid : nullptr);
    if (!level) return;
    tiles = std::make_unique<TilePainter>(level->start);
}

bool BoardView::HasJelly() const { return level->levelTemplate.cellTemplates != CellTemplates::Plain; }

const TileView* BoardView::ViewOf(int tileId) const {
    const auto found =
        std::ranges::find_if(views, [=](const TileView& view) { return view.Id() == tileId && !view.IsLeaving(); });
    return found == views.end() ? nullptr : &*found;
}

// It stands out as soon as it is touched.
void BoardView::SetSelected(std::optional<GridVector> cell) {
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
    if (state != TilePuzzleStateID::ShuffleTiles) shuffleAge = -1;
    if (state == TilePuzzleStateID::DropTiles) wave.End();
}

// The upper edge of the column as it is laid, a little inside.
float BoardView::EntranceOf(int column) const {
    int row = PuzzleGrid::rows - 1;
    while (row > 0 && !level->grid.GetPlaceHolder({column, row}).HoldsTiles()) --row;
    return BoardLayout::PlaceOf({column, row}).y + 0.57f * BoardLayout::cellSize;
}

void BoardView::CreatedNewTile(const Tile& tile) {
    const GridVector cell = tile.currentHolder->gridCoord;
    const Vec2 place = BoardLayout::PlaceOf(cell);
    const std::optional<Vec2> origin = std::exchange(replacedPlace, std::nullopt);
    TileView& view = views.emplace_back(tile, place);
    if (shuffleAge >= 0 && origin) {
        isDealt = true;
        view.Appear(-1);  // it is the one that swam there
        view.motion = TileMotion(*origin);
        view.motion.Glide(place, returnSeconds, Ease::easeOutCubic);
    } else if (areTilesAlreadyThere) {
        view.Appear(0.025f * static_cast<float>(cell.x + PuzzleGrid::rows - cell.y));
    } else if (tile.currentHolder->IsBuffer()) {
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
    if (exit == TileExit::Replaced) replacedPlace = view->motion.Place();
    const bool isAnotherThere = exit == TileExit::Replaced || exit == TileExit::BecameBlocker;
    view->Leave(isAnotherThere ? 0 : leaveSeconds);
}

void BoardView::SwapStarted(const Tile& a, const Tile& b, SwapResult outcome) {
    wave.Begin(a, b);
    for (TileView& view : views) view.EndHint();
    TileView* first = Find(a);
    TileView* second = Find(b);
    if (!first || !second) return;
    first->Cross();
    const float leg = level->start.settings.TileSwapTime;
    const Vec2 placeOfFirst = first->motion.Place();
    const Vec2 placeOfSecond = second->motion.Place();
    if (outcome == SwapResult::Failed) {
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
    if (!view || areTilesAlreadyThere || shuffleAge >= 0) return;
    const auto steps = static_cast<float>(wave.StepsTo(tile.currentHolder->gridCoord));
    view->turn.Begin(steps * SwapWave::secondsForEach);
}

// A swap is hinted by its one tile: it and its neighbour lean towards each other. By turns with it, newcomers see that
// letters make words.
void BoardView::HintShown(std::span<const Tile* const> hinted) {
    constexpr int levelsOfNewcomers = 3;
    const bool isWritingAWord = std::ranges::any_of(views, [](auto& view) { return view.Shown().isLetterSelected; });
    if (isWritingAWord) return;
    const auto swap = level->matcher.GetHint();
    if (!swap || hinted.size() != 1 || hinted[0]->currentHolder->gridCoord != swap->holder) return HintAtWord(hinted);

    const StatsManager* stats = StatsManager::Find();
    if (++hintsShown % 2 == 0 && stats && stats->NumOfLevelsCompleted() < levelsOfNewcomers) {
        const std::vector<const Tile*> word = level->hints.FindWord();
        if (!word.empty()) return HintAtWord(word);
    }
    const Vec2 way = BoardLayout::PlaceOf(swap->holder + swap->direction) - BoardLayout::PlaceOf(swap->holder);
    const Vec2 lean = way * (reachOfHint / BoardLayout::cellSize);
    if (TileView* view = FindAt(swap->holder)) view->ShowHint(lean, 3);
    if (TileView* view = FindAt(swap->holder + swap->direction)) view->ShowHint(lean * -0.5f, 3);
}

// Its letters rise in turn.
void BoardView::HintAtWord(std::span<const Tile* const> letters) {
    float delay = 0;
    for (const Tile* tile : letters) {
        if (TileView* view = Find(*tile)) view->ShowHint({0, reachOfHint}, 1, delay);
        delay += secondsBetweenHintedLetters;
    }
}

// The tiles around lean away.
void BoardView::BombExploded(GridVector cell, TileColor, int radius) {
    constexpr float reach = 6;
    for (TileView& view : views) {
        const Vec2 away = view.motion.Place() - BoardLayout::PlaceOf(cell);
        const float distance = away.Length() / BoardLayout::cellSize;
        if (distance > 0.5f && distance < static_cast<float>(radius) + 1.5f) {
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
    hitAges[IndexOf(cell)] = 0;
    if (cell.jellyTiers > 0) jelly.IceBroke(cell);
}

void BoardView::LetterBecameBlocker(const PlaceHolder& cell) { bornAges[IndexOf(cell)] = 0; }

void BoardView::Reached(LevelMoment moment) {
    if (moment == LevelMoment::Shuffling) shuffleAge = 0, isDealt = false;
    if (moment == LevelMoment::ShakeOffTiles) ThrowOff(true);
    if (moment == LevelMoment::ShakeOffMatch3Tiles) ThrowOff(false);
}

// --- Motion

// Chains go where their tiles go; blockers fall on their own.
void BoardView::ThrowOff(bool withLetters) {
    const auto anyVelocity = [] { return Vec2{Random::Between(-730, 730), Random::Between(870, 1450)}; };
    for (TileView& view : views) {
        if (view.IsLeaving() || (!withLetters && view.Shown().IsLetter())) continue;
        view.Throw(anyVelocity(), Random::Between(-220, 220));
    }
    if (std::exchange(isThrownOff, true)) return;
    for (const PlaceHolder& cell : std::as_const(level->grid).Board()) {
        if (cell.tiersLeft <= 0) continue;
        auto& blocker = fallingBlockers[IndexOf(cell)];
        blocker = {TileMotion(BoardLayout::PlaceOf(cell.gridCoord)), Random::Between(-220, 220)};
        blocker->motion.Throw(anyVelocity());
    }
}

// While the tiles are shuffled they swim about the middle of the board.
void BoardView::Wander(float seconds) {
    if (shuffleAge < 0) return;
    shuffleAge += seconds;
    if (shuffleAge < secondsBeforeWander || isDealt) return;
    const float share = 1 - std::pow(0.9f, seconds * 30);
    for (TileView& view : views) {
        const Tile& tile = view.Shown();
        if (view.IsLeaving() || view.motion.IsMoving() || tile.IsCage() || tile.currentHolder->isChained) continue;
        const float phase = shuffleAge * 3 + static_cast<float>(view.Id()) * 7.31f;
        const Vec2 target{(Noise(phase, phase + 134.31f) - 0.5f) * 900, (Noise(phase + 523.21f, phase) - 0.5f) * 900};
        view.motion.Drift(Lerp(view.motion.Place(), target, share));
    }
}

void BoardView::PutInLight(const std::optional<std::vector<GridVector>>& cells) {
    isInShade.fill(cells.has_value());
    for (TileView& view : views) view.Shade(cells.has_value());
    if (!cells || !level) return;
    for (TileView& view : views) view.EndHint();
    for (const GridVector cell : *cells) {
        isInShade[IndexOf(level->grid.GetPlaceHolder(cell))] = false;
        if (TileView* lit = FindAt(cell)) lit->Shade(false);
    }
}

void BoardView::PickOut(std::optional<GridVector> cell) {
    for (TileView& view : views) view.PickOut(false);
    picked = level ? cell : std::nullopt;
    pickedAge = 0;
    if (TileView* view = picked ? FindAt(*picked) : nullptr) view->PickOut(true);
}

void BoardView::Freeze(GridVector letter, float delay) {
    if (TileView* view = FindAt(letter)) view->Freeze(delay);
}

void BoardView::TutorialStepBegan(const TutorialStep& step) {
    taught = &step;
    taughtAge = 0;
    if (step.playsOn || step.actionType == TutorialStep::ActionType::MessageOnly) return PutInLight({});
    PutInLight(WithWhatBreaksBeside(step.highlightTiles));
}

// A match wears down crates beside it: a lesson shows them, too.
std::vector<GridVector> BoardView::WithWhatBreaksBeside(const std::vector<GridVector>& cells) const {
    std::vector<GridVector> all = cells;
    for (const PlaceHolder& cell : std::as_const(level->grid).Board()) {
        const auto isBeside = [&cell](GridVector lit) {
            return std::abs(lit.x - cell.gridCoord.x) + std::abs(lit.y - cell.gridCoord.y) == 1;
        };
        if (cell.tiersLeft > 0 && std::ranges::any_of(cells, isBeside)) all.push_back(cell.gridCoord);
    }
    return all;
}

void BoardView::TutorialStepEnded() {
    taught = nullptr;
    PutInLight({});
}

void BoardView::RippleAt(GridVector center, float delay) { ripples.push_back({center, -delay, 1}); }

void BoardView::AdvanceRipples(float seconds) {
    for (Ripple& ripple : ripples) {
        ripple.age += seconds;
        for (; ripple.ring <= lastRing && ripple.age >= secondsBetweenRings * static_cast<float>(ripple.ring - 1);
             ++ripple.ring) {
            for (TileView& view : views) {
                const Vec2 away = view.motion.Place() - BoardLayout::PlaceOf(ripple.center);
                const float distance = away.Length() / BoardLayout::cellSize;
                if (std::abs(distance - static_cast<float>(ripple.ring)) < 0.5f) view.Punch();
            }
        }
    }
    std::erase_if(ripples, [](const Ripple& ripple) { return ripple.ring > lastRing; });
}

// A resting board isn't dead: now and then a breeze runs over it, from the lower left.
void BoardView::LetBreezePass(float seconds) {
    constexpr float secondsBetween = 6, secondsBefore = 2;
    constexpr float speed = 11, width = 1.6f;  // in cells
    restAge = level && level->player.IsAwaited() ? restAge + seconds : 0;
    const float front = (std::fmod(restAge, secondsBetween) - secondsBefore) * speed;
    for (TileView& view : views) {
        const Vec2 place = view.motion.Place();
        const float distance = (front - (place.x + place.y) / BoardLayout::cellSize - 7) / width;
        view.Lean(std::exp(-distance * distance));
    }
}

void BoardView::Advance(float seconds) {
    age += seconds;
    taughtAge += seconds;
    pickedAge += seconds;
    for (std::size_t i = 0; i < lights.size(); ++i) {
        lights[i] = TileView::Approach(lights[i], isInShade[i] ? TileView::fadedLight : 1, seconds);
    }
    for (float& hitAge : hitAges) hitAge += seconds;
    for (float& bornAge : bornAges) bornAge += seconds;
    if (level && HasJelly()) jelly.Advance(seconds, level->grid);
    for (TileView& view : views) view.Advance(seconds);
    for (auto& blocker : fallingBlockers) {
        if (!blocker) continue;
        blocker->motion.Advance(seconds);
        blocker->angle += blocker->spin * seconds;
    }
    std::erase_if(views, [](const TileView& view) { return view.IsLeaving() && view.IsGone(); });
    Wander(seconds);
    AdvanceRipples(seconds);
    LetBreezePass(seconds);
}

// --- Drawing

void BoardView::Draw(Batcher& batcher) {
    if (!level) return;
    Painter painter(batcher);
    if (HasJelly()) jelly.DrawBeds(painter, level->grid, lights);
    DrawLesson(painter);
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
        if (cell.gridCoord != picked) DrawObstacle(painter, cell);
    }
}

void BoardView::DrawObstacle(Painter& painter, const PlaceHolder& cell) {
    if (cell.isChained) DrawChain(painter, cell);
    if (cell.tiersLeft > 0) DrawBlocker(painter, cell);
}

Color BoardView::LightOn(const PlaceHolder& cell) const {
    const float light = lights[IndexOf(cell)];
    return {light, light, light, 1};
}

void BoardView::DrawPicked(Painter& painter) {
    if (!picked) return;
    static const Image rim("pickedTile"), lamp("glow");
    const float share = std::min(pickedAge / 0.2f, 1.0f);
    const Affine place = At(BoardLayout::PlaceOf(*picked), Eased(Ease::easeOutBack, 0.8f, 1.0f, share));
    picture.image = lamp;
    painter.Draw(picture, place * At({}, 2.6f), Color::FromHex(0xffe9a8).WithAlpha(0.75f * share));
    picture.image = rim;
    painter.Draw(picture, place * At({}, 1 + 0.02f * std::sin(pickedAge * 4)));
}

void BoardView::DrawChain(Painter& painter, const PlaceHolder& cell) {
    static const Image chain("chain");
    const TileView* held = isThrownOff || cell.gridCoord == picked ? FindAt(cell.gridCoord) : nullptr;
    if (isThrownOff && !held) return;
    picture.image = chain;
    painter.Draw(picture, held ? held->Pose() : At(BoardLayout::PlaceOf(cell.gridCoord)), LightOn(cell));
}

void BoardView::DrawBlocker(Painter& painter, const PlaceHolder& cell) {
    static const Image blockers[] = {"blocker1", "blocker2", "blocker3"}, ice("jellyInIce");
    const std::size_t index = IndexOf(cell);
    picture.image = cell.IsInIce() ? ice : blockers[std::min(cell.tiersLeft, 3) - 1];
    if (const auto& falling = fallingBlockers[index]) {
        return painter.Draw(picture, Affine::Make(falling->motion.Place(), falling->angle, {1, 1}));
    }
    const float hitAge = hitAges[index];
    const float shake = hitAge < 0.5f ? std::sin(hitAge * 45) * 9 * (1 - hitAge * 2) : 0;
    const Vec2 place = BoardLayout::PlaceOf(cell.gridCoord) + Vec2{shake, 0};
    const float size = Eased(Ease::easeOutBounce, 1.6f, 1.0f, std::min(bornAges[index] / 0.4f, 1.0f)) *
                       (cell.gridCoord == picked ? TileView::pickedSize : 1);
    painter.Draw(picture, At(place, size), LightOn(cell));
    if (cell.IsInIce()) jelly.DrawGlint(painter, cell, LightOn(cell).r);
    if (cell.tiersLeft > 1) tiles->DrawTiers(painter, cell.tiersLeft, place, LightOn(cell));
}

// The cells that matter glow; a golden frame lies around the tiles that change places.
void BoardView::DrawLesson(Painter& painter) {
    if (!taught || taught->highlightTiles.empty()) return;
    static const Image cell("lessonCell"), frame("lessonFrame");
    const Color light{1, 1, 1, std::min(1.0f, taughtAge * 3) * (0.85f + 0.15f * std::sin(taughtAge * 4))};
    picture.image = cell;
    for (const GridVector lit : taught->highlightTiles) painter.Draw(picture, At(BoardLayout::PlaceOf(lit)), light);
    if (taught->actionType != TutorialStep::ActionType::Swipe) return;
    const Vec2 from = BoardLayout::PlaceOf(taught->swipeFrom);
    std::vector<GridVector> ways = taught->otherSwipes;
    if (ways.empty()) ways.push_back(taught->swipeTo);
    Vec2 least = from, most = from;
    for (const GridVector way : ways) {
        const Vec2 to = BoardLayout::PlaceOf(way);
        least = {std::min(least.x, to.x), std::min(least.y, to.y)};
        most = {std::max(most.x, to.x), std::max(most.y, to.y)};
    }
    lessonFrame.image = frame;
    lessonFrame.mode = SpriteMode::Sliced;
    lessonFrame.size = most - least + Vec2{134, 134};
    painter.Draw(lessonFrame, At((most + least) * 0.5f, 1 + 0.015f * std::sin(taughtAge * 4)), light);
}

void BoardView::DrawSelection(Painter& painter) {
    if (!selected) return;
    static const Image frame("selection");
    picture.image = frame;
    painter.Draw(picture, At(BoardLayout::PlaceOf(*selected), 1 + 0.04f * std::sin(age * 8)));
}

Rect BoardView::Bounds() { return AreaAround({2 * BoardLayout::halfBoard, 2 * BoardLayout::halfBoard}, {0.5f, 0.5f}); }

void BoardView::Describe(Class<BoardView>& c) { c.Include<Drawable>(); }
