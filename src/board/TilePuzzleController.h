// One running level: the board, its rules and all its state. It advances in ticks of 1/30 s and speaks through its
// listener; any number of levels can run side by side.
//
//     TilePuzzleController level({.level = &levelTemplate, .language = "Arabic", .words = &dictionary}, &pictures);
//     level.StartGame();
//     level.StartPlaying();
//     while (!level.Result()) { level.Tick(); ... level.Swap(cell, {1, 0}); }
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "board/Hints.h"
#include "board/LevelListener.h"
#include "board/LevelStart.h"
#include "board/LevelStatistics.h"
#include "board/effects/SpecialEffects.h"
#include "board/grid/PuzzleGrid.h"
#include "board/grid/TileMatcher.h"
#include "board/letters/LetterTiles.h"
#include "board/objectives/LevelObjectives.h"
#include "board/states/BoardStateMachine.h"
#include "board/supply/LevelSupply.h"
#include "engine/time/RoutineRunner.h"

class Letters;

// One letter of a word being built. A joker has no tile.
struct WordLetter {
    Tile* tile = nullptr;
    char letter = 0;
};

struct MovesConstraint {
    int movesLeft = 0;
    int movesDone = 0;  // until the objectives were met
    int movesStart = 0;
};

class TilePuzzleController {
  public:
    static constexpr double tickSeconds = 1.0 / 30;

    explicit TilePuzzleController(const LevelStart& levelStart, LevelListener* levelListener = nullptr);
    ~TilePuzzleController();
    TilePuzzleController(const TilePuzzleController&) = delete;
    TilePuzzleController& operator=(const TilePuzzleController&) = delete;

    // --- Running it -------------------------------------------------------------------------------------------------
    void StartGame();     // fills the board
    void StartPlaying();  // the player may begin: the start boosts arrive
    void Tick();

    // --- The player's moves -----------------------------------------------------------------------------------------
    bool IsAwaitingPlayer() const;
    // Unknown when the game takes no such swap.
    SwapResult Swap(GridVector from, GridVector direction);
    bool IsLetterSelectable(GridVector cell) const;
    // Judges a word and spends a move. False while the board is busy, and for no letters.
    bool SubmitWord(std::span<const WordLetter> letters);
    // Takes tiles off the board as an accepted word does, without a word, a move or a score.
    bool RemoveWithoutWord(std::span<Tile* const> tiles);

    bool IsOfferingToContinue() const { return isOfferOpen; }
    void ContinueWith(int extraMoves);
    void GiveUp();
    void AddMoves(int amount);

    // --- What it has come to ----------------------------------------------------------------------------------------
    TilePuzzleStateID CurrentStateID() const { return machine.CurrentStateID(); }
    int Score() const { return score; }
    const MovesConstraint& Moves() const { return moves; }
    std::optional<TileHintInfo> GetHint() const { return matcher.GetHint(); }
    bool AreAllObjectivesMet();
    const std::optional<LevelResult>& Result() const { return result; }
    int Seed() const { return seed; }

    // --- For the states, the effects and the power-ups --------------------------------------------------------------
    int Now() const { return now; }  // in ticks
    int Ticks(double seconds) const;
    void SetTransition(TilePuzzleTransition transition) { machine.SetTransition(transition); }
    bool IsShuffling() const { return CurrentStateID() == TilePuzzleStateID::ShuffleTiles; }

    Tile& CreateTile(PlaceHolder& cell, TileColor color, TileMode mode);
    Tile& Refill(PlaceHolder& cell);
    Tile& ChangeTileTo(PlaceHolder& cell, TileColor color, TileMode mode);
    void ChangeToBlocker(PlaceHolder& cell);
    void BreakChain(PlaceHolder& cell);

    // A matched coloured tile becomes a letter where it is; any other leaves at the next RemoveTiles.
    void QueueTileForDeletion(Tile* tile, bool isForRemoveTilePowerUp = false);
    void RemoveTiles();
    void Remove(Tile& tile);

    void OnMatchNeighbour(PlaceHolder& cell);
    void ReduceTiersLeft(PlaceHolder& cell);
    Routine RemoveAllBlockers();

    void AddToScore(StatType type, int tileCount, Vec2 position, int multiplier = 1);
    void ReduceMoves();
    void FreeCage(Tile& cage, TileExit exit);
    bool CanDropToBottom(GridVector cell) const;
    void ActivateSpecialTiles();
    Routine ShowEndOfGameAnimations(TilePuzzleTransition transition);
    void OfferToContinue();
    void Decide(bool won);
    void ComeToRest();
    void MeetObjectives();

    std::vector<Tile*> FindAllLetterTiles(bool skipIndestructable);
    std::vector<Tile*> FindTilesByType(TileColor color);
    int GetNumOfLettersOnBoard() const;
    int GetSpecialTileCount() const;
    std::vector<PlaceHolder*> GetRandomNormalTilePlaceHolders(int quantity);
    std::string SelectableLetters(std::vector<Tile*>* tiles = nullptr);

    const LevelStart start;
    const LevelTemplate& levelTemplate;
    LevelListener& listener;
    const Letters& alphabet;

  private:
    const int seed;

  public:
    PuzzleGrid grid;
    TileMatcher matcher;
    LevelSupply supply;
    LevelObjectives objectives;
    LetterTiles letters;
    SpecialEffects effects;
    BoardStateMachine machine;
    Hints hints;

    GridVector previousSwipeDirection{0, 0};  // a striped tile fires along a row after a sideways swap
    LevelStatistics statistics;
    bool hasJustRemovedTiles = false;
    int tilesJustDroppedCount = 0;
    int timerPauses = 0;  // letters stand still while above 0
    bool isSwipingEnabled = false;
    std::vector<Tile*> tilesForRemoval;

  private:
    Routine AnimateSwap(Tile* a, Tile* b, SwapResult outcome);
    void SwapTiles(Tile& a, Tile& b);
    void CompleteSwap(Tile& a, Tile& b, SwapResult outcome);
    void FreeSwappedCages(Tile& a, Tile& b);
    int ScoreOf(std::span<const WordLetter> word) const;
    Routine FlyWordHome(std::vector<WordLetter> word);
    void HitNeighbours(const Tile& tile);
    void OnRemoveQueued(Tile& tile, bool isForRemoveTilePowerUp);

    int now = 0;
    int score = 0;
    int scoreBeforeBonus = 0;
    MovesConstraint moves;
    bool isMoveUnderWay = false;  // a swap moves or a word flies; the board still counts as idle
    bool isOfferOpen = false;
    bool hasStartedPlaying = false;
    bool isCageDue = false;
    bool areObjectivesMet = false;  // stays, once true
    std::optional<LevelResult> result;

  public:
    RoutineRunner runner{tickSeconds};
    RoutineOwner routines{runner};
};
