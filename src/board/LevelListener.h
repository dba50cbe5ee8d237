// What a running level tells whoever shows or counts it. Calls come in the order of play, inside the tick.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "board/LevelStatistics.h"
#include "board/StatType.h"
#include "board/states/TilePuzzleStateID.h"
#include "engine/base/Geometry.h"
#include "levels/GridVector.h"
#include "levels/LevelTemplate.h"
#include "levels/TileColor.h"

struct PlaceHolder;
struct Tile;
struct TutorialStep;

enum class SwapResult { Unknown, Succeeded, Failed, SwappedSpecialTile };

enum class TileExit { Removed, Replaced, BecameBlocker, FreedByFall, FreedBySwap };

// Texts and effects that belong to a moment of the level.
enum class LevelMoment {
    Shuffling,
    NoMorePossibleMoves,
    ObjectivesMet,
    MovesBonus,
    FinalBonus,
    MoreThan15LettersOnScreen,
    NoBlockersFound,
    BoardShakes,  // just before the tiles are thrown off
    ShakeOffTiles,
    ShakeOffMatch3Tiles,
    Won,
    Lost
};

struct ScoreGain {
    StatType statType;
    int tileCount;
    int points;
    Vec2 position;  // on the grid
};

struct ObjectiveResult {
    LevelObjective objective;
    int remaining = 0;
};

// Stays valid when the level is gone.
struct LevelResult {
    bool won = false;
    int score = 0;
    int scoreBeforeBonus = 0;
    StarType stars = StarType::None;
    int movesDone = 0;
    int movesLeft = 0;
    std::vector<ObjectiveResult> objectives;
    LevelStatistics statistics;
};

struct TileFall {
    std::span<const GridVector> path;
    int delayTicks;
    int fallTicks;
};

// What a stripe or a bomb does to a tile: it gets there, and a little later the tile breaks.
struct BlastHit {
    TileColor color;  // of the blast
    int delayTicks;
    int breakTicks;
};

// What became of the word that the player builds.
enum class WordChange { NewLetter, LetterTakenBack, Cancelled, Submitted };

class LevelListener {
  public:
    virtual ~LevelListener() = default;

    virtual void EnteredState(TilePuzzleStateID) {}
    virtual void CameToRest() {}  // PuzzleIdleState

    virtual void CreatedNewTile(const Tile&) {}
    virtual void TileFalls(const Tile&, const TileFall&) {}
    virtual void RemovedColouredTile(const Tile&) {}
    virtual void TakenOffBoard(const Tile&) {}  // its cell is free; it leaves at the next removal
    virtual void TileLeft(const Tile&, TileExit) {}

    virtual void SwapStarted(const Tile&, const Tile&, SwapResult) {}
    virtual void SwapEnded(const Tile&, const Tile&, SwapResult) {}

    virtual void BecameLetter(const Tile&) {}
    virtual void BecameCrewLetter(const Tile&) {}
    virtual void MultiplierChanged(const Tile&) {}
    virtual void LetterExpired(const Tile&) {}
    virtual void LetterTimeStopped(std::span<Tile* const>) {}  // of all letters on the board
    virtual void SelectedLetterRemoved(const Tile&) {}

    virtual void ActivatedSpecialTile(const Tile&) {}
    virtual void StripeFired(GridVector, bool /*isHorizontal*/, TileColor) {}
    virtual void BombExploded(GridVector, TileColor, int /*radius*/) {}
    virtual void HitByBlast(const Tile&, const BlastHit&) {}
    virtual void LightningStruck(const Tile* /*from the sky without one*/, GridVector) {}
    virtual void WinStreakStruck(GridVector) {}  // a tile given for wins in a row

    virtual void ChainBroke(const PlaceHolder&) {}
    virtual void BlockerHit(const PlaceHolder&) {}
    virtual void JellyHit(const PlaceHolder&) {}
    virtual void LetterBecameBlocker(const PlaceHolder&) {}

    virtual void Scored(const ScoreGain&) {}
    virtual void MovesChanged(int /*movesLeft*/) {}
    virtual void ObjectiveChanged(int /*index*/) {}

    virtual void HintShown(std::span<const Tile* const>) {}
    virtual void WordChanged(WordChange, std::string_view /*as it is now*/) {}
    virtual void WordAccepted(std::string_view) {}  // PreWordMatched: its letters begin to fly
    virtual void WordMatched(std::string_view) {}   // they have landed
    virtual void WordDoesNotExist(std::string_view) {}

    virtual void TutorialStepBegan(const TutorialStep&) {}
    virtual void TutorialStepEnded() {}
    virtual void TutorialEnded() {}  // also where the player has skipped it
    virtual void WrongWordInTutorial() {}

    virtual void Reached(LevelMoment) {}
    virtual void OfferToContinuePlaying() {}
    virtual void LevelEnded(const LevelResult&) {}
};
