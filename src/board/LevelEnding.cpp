#include "board/LevelEnding.h"

#include <utility>

#include "board/TilePuzzleController.h"

void LevelEnding::OfferToContinue() {
    isOfferOpen = true;
    level.listener.OfferToContinuePlaying();
}

void LevelEnding::ContinueWith(int extraMoves) {
    if (!std::exchange(isOfferOpen, false)) return;
    level.progress.AddMoves(extraMoves);
    level.SetTransition(TilePuzzleTransition::StillPlaying);
}

void LevelEnding::GiveUp() {
    if (std::exchange(isOfferOpen, false)) ThrowOffBoard(TilePuzzleTransition::LoseGame);
}

void LevelEnding::ThrowOffBoard(TilePuzzleTransition next) { level.routines.Start(ThrowOff(next)); }

Routine LevelEnding::ThrowOff(TilePuzzleTransition next) {
    level.listener.Reached(LevelMoment::BoardShakes);
    co_await Seconds(0.5);
    level.listener.Reached(LevelMoment::ShakeOffTiles);
    co_await Seconds(2);
    level.SetTransition(next);
}

void LevelEnding::MeetObjectives() {
    level.hints.StopHint();
    scoreBeforeBonus = level.progress.Score();
    level.listener.Reached(LevelMoment::ObjectivesMet);
}

void LevelEnding::Decide(bool won) {
    const MovesConstraint& moves = level.progress.Moves();
    const int score = level.progress.Score();
    result = LevelResult{won, score, scoreBeforeBonus.value_or(score), moves.movesDone, moves.movesLeft};
    level.machine.ClearQueue();
    level.listener.LevelEnded(*result);
}
