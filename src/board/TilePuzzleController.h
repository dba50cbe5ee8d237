// One running level: the board, its rules and all its state. It advances in ticks of 1/30 s and speaks through its
// listener; any number of levels can run side by side.
//
//     TilePuzzleController level({.level = &levelTemplate, .language = "Arabic", .words = &dictionary}, &pictures);
//     level.StartGame();
//     level.StartPlaying();
//     while (!level.ending.Result()) { level.Tick(); ... level.player.Swap(cell, {1, 0}); }
#pragma once

#include <vector>

#include "board/Hints.h"
#include "board/LetterSelection.h"
#include "board/LevelEnding.h"
#include "board/LevelListener.h"
#include "board/LevelProgress.h"
#include "board/LevelStart.h"
#include "board/PlayerMoves.h"
#include "board/RunningTutorial.h"
#include "board/effects/SpecialEffects.h"
#include "board/grid/PuzzleGrid.h"
#include "board/grid/TileMatcher.h"
#include "board/letters/LetterTiles.h"
#include "board/states/BoardStateMachine.h"
#include "board/supply/LevelSupply.h"
#include "engine/time/RoutineRunner.h"

class TilePuzzleController {
  public:
    static constexpr double tickSeconds = 1.0 / 30;

    explicit TilePuzzleController(const LevelStart& levelStart, LevelListener* levelListener = nullptr);
    ~TilePuzzleController();
    TilePuzzleController(const TilePuzzleController&) = delete;
    TilePuzzleController& operator=(const TilePuzzleController&) = delete;

    void StartGame();     // fills the board
    void StartPlaying();  // the player may begin: the start boosts arrive, or the tutorial
    void Tick();
    int Now() const { return now; }  // in ticks
    static int Ticks(double seconds);

    TilePuzzleStateID CurrentStateID() const { return machine.CurrentStateID(); }
    void SetTransition(TilePuzzleTransition transition) { machine.SetTransition(transition); }
    bool IsShuffling() const { return CurrentStateID() == TilePuzzleStateID::ShuffleTiles; }
    void ComeToRest();
    void ApplyStartBoosts();  // once
    bool HasAppliedStartBoosts() const { return hasAppliedBoosts; }

    // --- Tiles come and go
    Tile& CreateTile(PlaceHolder& cell, TileColor color, TileMode mode);
    Tile& Refill(PlaceHolder& cell);
    Tile& ChangeTileTo(PlaceHolder& cell, TileColor color, TileMode mode);

    // A matched coloured tile becomes a letter where it is; any other leaves at the next RemoveTiles.
    void QueueTileForDeletion(Tile* tile, bool isForRemoveTilePowerUp = false);
    void TakeOffBoard(Tile& tile, bool isForRemoveTilePowerUp = false);
    void RemoveTiles();
    void Remove(Tile& tile);
    void ActivateSpecialTiles();
    void FreeCage(Tile& cage, TileExit exit);

    // --- Cells change
    void OnMatchNeighbour(PlaceHolder& cell);
    void ReduceTiersLeft(PlaceHolder& cell);
    void OnRemovedTile(PlaceHolder& cell);  // or it became a letter
    void BreakChain(PlaceHolder& cell);
    void ChangeToBlocker(PlaceHolder& cell);

    const LevelStart start;
    const LevelTemplate& levelTemplate;
    LevelListener& listener;
    const int seed;

    PuzzleGrid grid;
    TileMatcher matcher;
    LevelSupply supply;
    LevelProgress progress;
    PlayerMoves player;
    LetterSelection word;  // that the player is building
    LetterTiles letters;
    SpecialEffects effects;
    Hints hints;
    LevelEnding ending;
    RunningTutorial tutorial;
    BoardStateMachine machine;
    RoutineRunner runner{tickSeconds};
    RoutineOwner routines{runner};

    std::vector<Tile*> tilesForRemoval;
    bool hasJustRemovedTiles = false;
    int tilesJustDroppedCount = 0;
    int timerPauses = 1;  // letters stand still while above 0, and until the player may begin
    bool isSwipingEnabled = false;

  private:
    void HitNeighbours(const Tile& tile);
    void Leave(Tile& tile, TileExit exit);

    int now = 0;
    bool hasBegun = false;
    bool hasAppliedBoosts = false;
    bool isCageDue = false;
};
