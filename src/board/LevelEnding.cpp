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

void LevelEnding::Decide(bool won) {
    const LevelProgress& progress = level.progress;
    result.emplace();
    result->won = won;
    result->score = progress.Score();
    result->scoreBeforeBonus = scoreBeforeBonus.value_or(progress.Score());
    result->stars = level.levelTemplate.GetStarTypeFromScore(progress.Score());
    result->movesDone = progress.Moves().movesDone;
    result->movesLeft = progress.Moves().movesLeft;
    for (const ObjectiveProgress& one : progress.objectives.All()) {
        result->objectives.push_back({*one.objective, std::max(one.Remaining(), 0)});
    }
    result->statistics = progress.statistics;
    level.machine.ClearQueue();
    level.listener.LevelEnded(*result);
}
