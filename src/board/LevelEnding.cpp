#include "board/LevelEnding.h"

#include <algorithm>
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

LevelResult LevelEnding::Summary(bool won) const {
    const LevelProgress& progress = level.progress;
    LevelResult summary;
    summary.won = won;
    summary.score = progress.Score();
    summary.scoreBeforeBonus = scoreBeforeBonus.value_or(progress.Score());
    summary.stars = level.levelTemplate.GetStarTypeFromScore(progress.Score());
    summary.movesDone = progress.Moves().movesDone;
    summary.movesLeft = progress.Moves().movesLeft;
    for (const ObjectiveProgress& one : progress.objectives.All()) {
        summary.objectives.push_back({*one.objective, std::max(one.Remaining(), 0)});
    }
    summary.statistics = progress.statistics;
    return summary;
}

void LevelEnding::Decide(bool won) {
    result = Summary(won);
    level.machine.ClearQueue();
    level.listener.LevelEnded(*result);
}
