// Offers to go on when a level runs out of moves, and sees to it that the board gets exactly one answer.
#pragma once

#include <cstdint>

#include "core/SingleInstance.h"

class OutOfMovesManager : public SingleInstance<OutOfMovesManager> {
  public:
    int GetCost() const;  // doubles with each offer in a level, up to the dearest pack of coins
    int OfferedMoves() const;
    bool IsOffering() const { return isOfferDisplayed; }

    void OnAcceptedOfferMsg();
    void RejectedOffer();

    void OnBegin() override;

  private:
    void OnGameStart();
    void OnOfferToContinuePlaying();
    void OnClosedCoinPacks();
    void OnGameWon();
    void OnGameLost();

    void DisplayOffer();
    void Answer(int cost, int moves);

    std::int64_t multiplier = 1;
    bool isOfferDisplayed = false;
};
