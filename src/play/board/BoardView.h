// The picture of the running board: cells, tiles and letters. It follows the rules and decides nothing.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "board/LevelListener.h"
#include "engine/draw/Drawable.h"
#include "play/board/BlockersView.h"
#include "play/board/JellyView.h"
#include "play/board/LessonMarks.h"
#include "play/board/SwapWave.h"
#include "play/board/TilePainter.h"
#include "play/board/TileView.h"
#include "play/board/TileWaves.h"

class TilePuzzleController;

class BoardView : public Drawable, public LevelListener {
  public:
    // None: the board stays empty.
    void Show(TilePuzzleController* newLevel);
    void Advance(float seconds);

    // None once the tile has left.
    const TileView* ViewOf(const Tile& tile) const { return ViewOf(tile.id); }
    const TileView* ViewOf(int tileId) const;
    TilePainter* Tiles() const { return tiles.get(); }  // none without a level
    std::size_t ViewCount() const { return views.size(); }

    // The tile that the player has chosen for a swap.
    void SetSelected(std::optional<GridVector> cell);
    // All else sinks into the shade, with what bars or holds it; without a list it comes back.
    void PutInLight(const std::optional<std::vector<GridVector>>& cells);
    // It stands on a bright rim, above its neighbours, until the player has decided.
    void PickOut(std::optional<GridVector> cell);
    void Freeze(GridVector letter, float delay);  // its clock has stopped
    // The tiles jump in rings around a cell.
    void RippleAt(GridVector center, float delay) { waves.BeginRings(center, delay); }

    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<BoardView>& c);

    // --- What the level tells
    void EnteredState(TilePuzzleStateID state) override;
    void CreatedNewTile(const Tile& tile) override;
    void TileFalls(const Tile& tile, const TileFall& fall) override;
    void TakenOffBoard(const Tile& tile) override;
    void TileLeft(const Tile& tile, TileExit exit) override;
    void SwapStarted(const Tile& a, const Tile& b, SwapResult outcome) override;
    void BecameLetter(const Tile& tile) override;
    void HintShown(std::span<const Tile* const> tiles) override;
    void BombExploded(GridVector cell, TileColor color, int radius) override;
    void HitByBlast(const Tile& tile, const BlastHit& hit) override;
    void ChainBroke(const PlaceHolder& cell) override;
    void BlockerHit(const PlaceHolder& cell) override;
    void JellyHit(const PlaceHolder& cell) override { jelly.Hit(cell); }
    void LetterBecameBlocker(const PlaceHolder& cell) override { blockers.Drop(cell); }
    void TutorialStepBegan(const TutorialStep& step) override;
    void TutorialStepEnded() override;
    void TutorialEnded() override { TutorialStepEnded(); }
    void Reached(LevelMoment moment) override;

  private:
    bool HasJelly() const;
    TileView* Find(const Tile& tile) { return const_cast<TileView*>(ViewOf(tile)); }
    TileView* FindAt(GridVector cell);
    float EntranceOf(int column) const;
    void ThrowOff(bool withLetters);
    Color LightOn(const PlaceHolder& cell) const;
    void DrawPicked(Painter& painter);
    void DrawObstacle(Painter& painter, const PlaceHolder& cell);
    void DrawChain(Painter& painter, const PlaceHolder& cell);
    void DrawBlocker(Painter& painter, const PlaceHolder& cell);
    std::vector<GridVector> WithWhatBreaksBeside(const std::vector<GridVector>& cells) const;
    void Wander(float seconds);
    void HintAtWord(std::span<const Tile* const> letters);
    void DrawObstacles(Painter& painter);
    void DrawTurns(Painter& painter);
    void DrawTiles(Painter& painter, bool above);
    void DrawSelection(Painter& painter);

    TilePuzzleController* level = nullptr;
    std::unique_ptr<TilePainter> tiles;
    std::vector<TileView> views;
    SwapWave swapWave;
    TileWaves waves;
    JellyView jelly;
    BlockersView blockers;
    LessonMarks lesson;
    bool isThrownOff = false;
    Sprite picture;
    std::optional<GridVector> selected;
    std::optional<GridVector> picked;
    float pickedAge = 0;
    std::array<bool, LevelTemplate::cells> isInShade{};
    std::array<float, LevelTemplate::cells> lights{};  // on crates and chains
    std::optional<Vec2> replacedPlace;                 // where a tile was that another takes over
    bool areTilesAlreadyThere = true;                  // the board is being filled before play
    float shuffleAge = -1;
    bool isDealt = false;  // shuffled tiles are on their way to their new cells
    int hintsShown = 0;
    float age = 0;
};
