/*
 * Drives the board through a fixed table of transitions. A request runs at once, or waits in a
 * queue while a Hold counts; the queue runs when the last Hold is released or when Update finds
 * the deadline passed. A transition leaves the old state, tells the listener and enters the new
 * state, which may itself request the next transition from within OnEnter.
 */
#include "board/states/BoardStateMachine.h"

#include "board/TilePuzzleController.h"

namespace {

using State = TilePuzzleStateID;
using Transition = TilePuzzleTransition;

constexpr int watchdogSeconds = 5;

struct Way {
    State from;
    Transition transition;
    State to;
};

// A pair that is not listed is ignored, so a request that no longer suits the current state does
// nothing. No row starts from GameWinState or GameLoseState, so no transition leads out of them.
constexpr Way ways[] = {
    {State::PrefillTiles, Transition::WinGame, State::GameWinState},
    {State::PrefillTiles, Transition::PrefilledTiles, State::ProcessTilesState},
    {State::PrefillTiles, Transition::DropTiles, State::DropTiles},
    {State::DropTiles, Transition::DroppedTiles, State::ProcessTilesState},
    {State::ProcessTilesState, Transition::FoundMatches, State::DropTiles},
    {State::ProcessTilesState, Transition::FoundNoMatches, State::GameCheckState},
    {State::ShuffleTiles, Transition::ShuffledTiles, State::DropTiles},
    {State::ShuffleTiles, Transition::LoseGame, State::GameLoseState},
    {State::Idle, Transition::ProcessTiles, State::ProcessTilesState},
    {State::Idle, Transition::NoMoreMatches, State::ShuffleTiles},
    {State::Idle, Transition::WinGame, State::GameWinState},
    {State::Idle, Transition::LoseGame, State::GameLoseState},
    {State::Idle, Transition::RemovedTiles, State::DropTiles},
    {State::MovesLeftState, Transition::RemovedMovesBonusTiles, State::DropTiles},
    {State::GameCheckState, Transition::StillPlaying, State::Idle},
    {State::GameCheckState, Transition::WinGame, State::GameWinState},
    {State::GameCheckState, Transition::LoseGame, State::GameLoseState},
    {State::GameCheckState, Transition::MovesLeft, State::MovesLeftState},
    {State::GameCheckState, Transition::DropTiles, State::DropTiles},
    {State::GameCheckState, Transition::RemoveLettersAsBonus, State::RemoveLettersAsBonusState},
    {State::RemoveLettersAsBonusState, Transition::WinGame, State::GameWinState},
};

}  // namespace

void BoardStateMachine::AddState(TilePuzzleStateID id, std::unique_ptr<BoardState> state) {
    states[static_cast<size_t>(id)] = std::move(state);
}

void BoardStateMachine::Start(TilePuzzleStateID id) {
    current = id;
    level.listener.EnteredState(id);
    State(id)->OnEnter();
}

void BoardStateMachine::Update() {
    if (holdCount > 0 && level.Now() >= watchdogTick) {
        // A new round disarms the holds that are still alive: one taken in round 0 and released
        // later returns early in Release, and cannot lower the count of holds taken in round 1.
        ++holdRound;
        holdCount = 0;
        Flush();
    }
    if (BoardState* state = State(current)) state->OnUpdate();
}

void BoardStateMachine::Close() {
    ++holdRound;
    holdCount = 0;
    queuedTransitions.clear();
}

void BoardStateMachine::SetTransition(TilePuzzleTransition transition) {
    if (holdCount > 0) {
        queuedTransitions.push_back(transition);
    } else {
        PerformTransition(transition);
    }
}

BoardStateMachine::Hold BoardStateMachine::HoldTransitions() {
    ++holdCount;
    // The deadline is shared, so a new hold also prolongs the earlier ones.
    watchdogTick = level.Now() + level.Ticks(watchdogSeconds);
    return Hold(*this);
}

void BoardStateMachine::Release(int round) {
    if (round != holdRound) return;
    if (--holdCount == 0) Flush();
}

// A transition may hold the board again or request the next one; what is left then meets the state of that moment.
void BoardStateMachine::Flush() {
    while (!queuedTransitions.empty()) {
        const TilePuzzleTransition transition = queuedTransitions.front();
        // Taken off before it runs, since the transition may append to the queue or clear it.
        queuedTransitions.pop_front();
        PerformTransition(transition);
    }
}

void BoardStateMachine::PerformTransition(TilePuzzleTransition transition) {
    for (const Way& way : ways) {
        if (way.from != current || way.transition != transition) continue;
        // Set before OnExit and OnEnter, so that a request made inside them is looked up from the
        // new state.
        current = way.to;
        State(way.from)->OnExit();
        level.listener.EnteredState(way.to);
        State(way.to)->OnEnter();
        return;
    }
}
