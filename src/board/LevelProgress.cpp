/*
 * Keeps score and moves, reports their changes to the listener and decides when the goals are met.
 * An endless level takes over no objectives, uses up no moves and never counts as met.
 */
#include "board/LevelProgress.h"

#include <algorithm>

#include "board/LevelListener.h"
#include "board/LevelStart.h"
#include "board/ScoreTable.h"
#include "levels/Letters.h"

LevelProgress::LevelProgress(const LevelStart& ownStart, LevelListener& ownListener)
    : objectives(ownStart.isEndless ? std::span<const LevelObjective>() : ownStart.level->objectives, ownListener),
      start(ownStart),
      listener(ownListener),
      alphabet(Letters::Of(ownStart.language)) {
    moves.movesLeft = moves.movesStart = start.level->numOfMoves;
}

void LevelProgress::AddToScore(StatType type, int tileCount, Vec2 position, int multiplier) {
    // Relies on the order of StatType: in an endless level everything before Letter_A scores
    // nothing.
    if (type < StatType::Letter_A && start.isEndless) return;
    const int points = multiplier * tileCount * ScoreTable::GetScore(type, alphabet);
    score += points;
    ++statistics.scoringCalls[static_cast<size_t>(type)];
    listener.Scored({type, tileCount, points, position});
}

void LevelProgress::ReduceMoves() {
    if (start.isEndless) return;
    AddMoves(-1);
    // Once the goals are met movesDone stands still, while movesLeft goes on falling.
    if (!AreAllObjectivesMet()) ++moves.movesDone;
}

void LevelProgress::AddMoves(int amount) {
    moves.movesLeft += amount;
    listener.MovesChanged(moves.movesLeft);
}

bool LevelProgress::AreAllObjectivesMet() {
    if (start.isEndless) return false;
    // A true answer is kept and not worked out again. It takes the bronze score as well as the
    // objectives.
    if (!areObjectivesMet) areObjectivesMet = score >= start.level->bronzeThreshold && objectives.AreAllMet();
    return areObjectivesMet;
}

float LevelProgress::ShareOfGoals() const {
    const auto share = [](int reached, int wanted) {
        return wanted > 0 ? std::min(1.0f, static_cast<float>(reached) / static_cast<float>(wanted)) : 1.0f;
    };
    // With 1500 of 3000 points and 1 of 4 tiles the result is 0.25. A target of 0 counts as
    // reached, which also avoids a division by zero.
    float least = share(score, start.level->bronzeThreshold);
    for (const ObjectiveProgress& one : objectives.All()) {
        least = std::min(least, share(one.actual, one.objective->targetValue));
    }
    return least;
}
