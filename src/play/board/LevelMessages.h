// Announces to the whole game what happens on the board.
#pragma once

#include "board/LevelListener.h"

class TilePuzzleController;

// Keeps no record of the events themselves, only the level to ask and the last idle state.
// LevelView owns it and adds it to the listeners of each level it launches.
class LevelMessages : public LevelListener {
  public:
    // Has to be called before the level starts, and with null when it goes, since the pointer
    // isn't owned and would dangle.
    void SpeakFor(TilePuzzleController* newLevel) { level = newLevel; }

    void EnteredState(TilePuzzleStateID state) override;
    void CameToRest() override;
    void CreatedNewTile(const Tile&) override;
    void RemovedColouredTile(const Tile& tile) override;
    void TileLeft(const Tile& tile, TileExit exit) override;
    void SwapEnded(const Tile& a, const Tile& b, SwapResult outcome) override;
    void SelectedLetterRemoved(const Tile& tile) override;
    void ActivatedSpecialTile(const Tile& tile) override;
    void BlockerHit(const PlaceHolder& cell) override;
    void JellyHit(const PlaceHolder& cell) override;
    void Scored(const ScoreGain&) override;
    void MovesChanged(int movesLeft) override;
    void ObjectiveChanged(int index) override;
    void WordChanged(WordChange change, std::string_view word) override;
    void WordAccepted(std::string_view word) override;
    void WordMatched(std::string_view word) override;
    void WordDoesNotExist(std::string_view word) override;
    void TutorialStepBegan(const TutorialStep& step) override;
    void TutorialStepEnded() override;
    void TutorialEnded() override;
    void WrongWordInTutorial() override;
    void Reached(LevelMoment moment) override;
    void OfferToContinuePlaying() override;
    void LevelEnded(const LevelResult& result) override;

  private:
    // Null between levels. Scored, ObjectiveChanged, a new letter in WordChanged and a lost level
    // in Reached use it without a check.
    TilePuzzleController* level = nullptr;
    bool isIdle = false;
};
