/*
 * Takes a level from its last moves to its result. An offer to continue is either accepted, which
 * adds moves and resumes play, or given up, which shakes the tiles off and then passes on
 * LoseGame. Decide stores the summary and announces it; IsCloseLoss judges how near the player
 * came.
 */
#include "board/LevelEnding.h"

#include <algorithm>
#include <utility>

#include "board/TilePuzzleController.h"
#include "levels/ObjectiveTraits.h"

namespace {

// Whether what the last step takes lies on the board.
bool CanBeMetNext(const PuzzleGrid& grid, const LevelObjective& objective) {
    const auto hasTile = [&grid](auto fits) {
        return std::ranges::any_of(grid.Board(),
                                   [&fits](const PlaceHolder& cell) { return cell.tile && fits(*cell.tile); });
    };
    const ObjectiveTraits traits = TraitsOf(objective.type);
    if (traits.counted == Counted::ActivatedTiles) {
        return hasTile([&](const Tile& tile) {
            return tile.tileMode == traits.tileMode && CountsColor(objective, tile.tileColor);
        });
    }
    // Other kinds of objective aren't looked for on the board and pass here.
    if (objective.type != LevelObjectiveType::FindSpecificWord) return true;
    const auto isMissing = [&hasTile](char letter) {
        return !hasTile([letter](const Tile& tile) { return tile.IsLetter() && tile.letter == letter; });
    };
    // One missing letter is allowed: with C and T on the board "CAT" passes, with C alone it
    // fails. Tiles aren't used up, so a single L is enough for both in "BELL".
    return std::ranges::count_if(objective.text, isMissing) <= 1;
}

bool IsCountedInSteps(LevelObjectiveType type) {
    const Counted counted = TraitsOf(type).counted;
    return counted == Counted::Words || counted == Counted::ActivatedTiles;
}

}  // namespace

void LevelEnding::OfferToContinue() {
    isOfferOpen = true;
    level.listener.OfferToContinuePlaying();
}

void LevelEnding::ContinueWith(int extraMoves) {
    // The exchange closes the offer while checking it, so a second call adds no moves.
    if (!std::exchange(isOfferOpen, false)) return;
    level.progress.AddMoves(extraMoves);
    level.SetTransition(TilePuzzleTransition::StillPlaying);
}

void LevelEnding::GiveUp() {
    if (std::exchange(isOfferOpen, false)) ThrowOffBoard(TilePuzzleTransition::LoseGame);
}

bool LevelEnding::HasBegun() const { return isThrownOff || level.progress.AreAllObjectivesMet(); }

void LevelEnding::ThrowOffBoard(TilePuzzleTransition next) {
    isThrownOff = true;
    level.routines.Start(ThrowOff(next));
}

Routine LevelEnding::ThrowOff(TilePuzzleTransition next) {
    level.listener.Reached(LevelMoment::BoardShakes);
    co_await Seconds(0.5);
    level.listener.Reached(LevelMoment::ShakeOffTiles);
    co_await Seconds(2);
    // Runs 2.5 seconds after the shaking began, when both pauses are over.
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
    // Until MeetObjectives has noted a score, both scores in the summary are the same.
    summary.scoreBeforeBonus = scoreBeforeBonus.value_or(progress.Score());
    summary.stars = level.levelTemplate.GetStarTypeFromScore(progress.Score());
    summary.movesDone = progress.Moves().movesDone;
    summary.movesLeft = progress.Moves().movesLeft;
    for (const ObjectiveProgress& one : progress.objectives.All()) {
        // A negative remainder is recorded as 0.
        summary.objectives.push_back({*one.objective, std::max(one.Remaining(), 0)});
    }
    summary.statistics = progress.statistics;
    return summary;
}

bool LevelEnding::IsCloseLoss() const {
    constexpr int pointsWithinReach = 3000;
    // With a bronze threshold of 10000, a score of 7000 is just near enough and 6999 is not.
    if (level.levelTemplate.bronzeThreshold - level.progress.Score() > pointsWithinReach) return false;
    return std::ranges::all_of(level.progress.objectives.All(), [this](const ObjectiveProgress& one) {
        // Objectives that aren't counted in words or activated tiles never prevent a close loss,
        // however much of them remains.
        if (one.IsMet() || !IsCountedInSteps(one.objective->type)) return true;
        return one.Remaining() == 1 && CanBeMetNext(level.grid, *one.objective);
    });
}

void LevelEnding::Decide(bool won) {
    // Stored before the listener is told, so that Result() already answers inside LevelEnded.
    result = Summary(won);
    level.machine.ClearQueue();
    level.listener.LevelEnded(*result);
}
