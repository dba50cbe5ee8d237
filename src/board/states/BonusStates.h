// What the player has left when the objectives are met turns into score: first the moves, then the letters.
#pragma once

#include "board/states/BoardStateMachine.h"
#include "engine/time/Routine.h"

class MovesLeftState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override;

  private:
    Routine TurnMovesIntoStripes();
};

class RemoveLettersAsBonusState : public BoardState {
  public:
    using BoardState::BoardState;
    void OnEnter() override;

  private:
    Routine CashInLetters();
};
