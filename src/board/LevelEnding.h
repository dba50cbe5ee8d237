// The last steps of a level: the continue offer, the board thrown off, and the result.
#pragma once

#include <optional>

#include "board/LevelListener.h"
#include "engine/time/Routine.h"

class TilePuzzleController;

class LevelEnding {
  public:
    explicit LevelEnding(TilePuzzleController& ownLevel) : level(ownLevel) {}

    void OfferToContinue();
    bool IsOfferingToContinue() const { return isOfferOpen; }
    void ContinueWith(int extraMoves);
    void GiveUp();

    bool HasBegun() const;  // the board takes no more touches
    void ThrowOffBoard(TilePuzzleTransition next);
    void MeetObjectives();  // the bonuses begin; the score before them is kept
    void Decide(bool won);
    LevelResult Summary(bool won) const;  // as the level stands
    bool IsCloseLoss() const;             // every open objective is one step from done
    const std::optional<LevelResult>& Result() const { return result; }

  private:
    Routine ThrowOff(TilePuzzleTransition next);

    TilePuzzleController& level;
    bool isOfferOpen = false;
    bool isThrownOff = false;
    std::optional<int> scoreBeforeBonus;
    std::optional<LevelResult> result;
};
