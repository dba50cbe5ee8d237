// Offers to go on when a level runs out of moves: for coins, for a video, or with the store's bundle. The board gets
// exactly one answer.
#pragma once

#include <cstdint>

#include "core/SingleInstance.h"
#include "player/inventory/CoinShop.h"
#include "ports/MessagePayloads.h"

class OutOfMovesManager : public SingleInstance<OutOfMovesManager> {
  public:
    int GetCost() const;       // doubles with each offer in a level, up to the dearest pack of coins
    int OfferedMoves() const;  // lives in the endless mode
    std::string GetLocalizedOfferText(bool isForPurchaseReminder) const;
    bool IsOffering() const { return isOfferDisplayed; }

    // A video is offered to who lost some levels in a row and came close this time. Where the settings say so, also to
    // everybody else, for fewer moves: once a level, and some times a day.
    bool CanViewAdForExtraMoves() const;
    int ExtraMovesOfferMoves() const;

    void OnAcceptedOfferMsg(bool isWinStreakWarning = false);  // for coins
    void OnPlayVideoButtonMsg(int moves);
    void RejectedOffer();  // warns where more than a life would be lost
    void RealRejectedOffer();
    void ReturnToOffer();           // from the shop or the warning, unanswered
    void AcceptedOffer(int moves);  // without coins: after a video or the bundle's purchase

    void OnBegin() override;

  private:
    void OnGameStart();
    void OnOfferToContinuePlaying();
    void OnGameWon();
    void OnGameLost();
    void OnKillLevel();

    bool IsVideoDue() const;
    bool IsDualOfferOpen() const;
    void DisplayOffer();
    Routine DisplayOfferLater();
    Routine HushMusic();
    void BuyMoves(const Offer& price, bool isWinStreakWarning);
    void Answer(const OfferData& answer);

    std::int64_t multiplier = 1;
    bool isOfferDisplayed = false;
    bool isWinstreak = false;  // the warning was shown in this level
    bool hadVideo = false;     // in this level
    RoutineId lateOffer{};
    CoinShop shop;
};
