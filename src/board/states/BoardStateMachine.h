// Moves the board from state to state. While effects still change the board, requests wait in a queue.
#pragma once

#include <array>
#include <deque>
#include <memory>
#include <utility>

#include "board/states/TilePuzzleStateID.h"

class TilePuzzleController;

class BoardState {
  public:
    explicit BoardState(TilePuzzleController& ownLevel) : level(ownLevel) {}
    virtual ~BoardState() = default;
    virtual void OnEnter() {}
    virtual void OnUpdate() {}
    virtual void OnExit() {}

  protected:
    TilePuzzleController& level;
};

class BoardStateMachine {
  public:
    // Holds back all transitions as long as it lives.
    class Hold {
      public:
        explicit Hold(BoardStateMachine& ownMachine) : machine(&ownMachine), round(ownMachine.holdRound) {}
        Hold(Hold&& other) noexcept : machine(std::exchange(other.machine, nullptr)), round(other.round) {}
        Hold& operator=(Hold&&) = delete;
        ~Hold() { Release(); }
        void Release() {
            if (BoardStateMachine* held = std::exchange(machine, nullptr)) held->Release(round);
        }

      private:
        BoardStateMachine* machine;
        int round;
    };

    explicit BoardStateMachine(TilePuzzleController& ownLevel) : level(ownLevel) {}

    void AddState(TilePuzzleStateID id, std::unique_ptr<BoardState> state);
    void Start(TilePuzzleStateID id);
    void Update();
    void Close();  // nothing that is still held or queued has an effect from here on

    TilePuzzleStateID CurrentStateID() const { return current; }
    void SetTransition(TilePuzzleTransition transition);
    void ClearQueue() { queuedTransitions.clear(); }
    Hold HoldTransitions();
    bool IsHeld() const { return holdCount > 0; }

  private:
    BoardState* State(TilePuzzleStateID id) { return states[static_cast<size_t>(id)].get(); }
    void PerformTransition(TilePuzzleTransition transition);
    void Release(int round);
    void Flush();

    TilePuzzleController& level;
    std::array<std::unique_ptr<BoardState>, 12> states;
    TilePuzzleStateID current = TilePuzzleStateID::NullStateID;
    int holdCount = 0;
    int holdRound = 0;  // holds of an earlier round no longer count
    int watchdogTick = 0;
    std::deque<TilePuzzleTransition> queuedTransitions;
};
