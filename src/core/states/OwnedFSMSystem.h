// A state machine whose states are classes that work on their owner. The owner calls StateUpdate at each of
// its own steps, so that a machine keeps the owner's time.
#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "core/states/TransitionMap.h"
#include "engine/base/Log.h"

template <class Owner, class Transition, class StateID>
class OwnedFSMSystem;

template <class Owner, class Transition, class StateID>
class OwnedFSMState {
  public:
    explicit OwnedFSMState(StateID id) : stateID(id) {}
    virtual ~OwnedFSMState() = default;
    OwnedFSMState(const OwnedFSMState&) = delete;
    OwnedFSMState& operator=(const OwnedFSMState&) = delete;

    virtual void OnEnter() = 0;
    virtual void OnExit() = 0;
    virtual void OnUpdate() = 0;

    StateID ID() const { return stateID; }
    void AddTransition(Transition transition, StateID target) { map.Add(transition, target); }
    StateID GetOutputState(Transition transition) const { return map.Find(transition); }

  protected:
    // Set when the state is added to its machine.
    Owner* owner = nullptr;
    OwnedFSMSystem<Owner, Transition, StateID>* fsm = nullptr;

  private:
    friend class OwnedFSMSystem<Owner, Transition, StateID>;
    TransitionMap<Transition, StateID> map;
    StateID stateID;
};

template <class Owner, class Transition, class StateID>
class OwnedFSMSystem {
  public:
    using State = OwnedFSMState<Owner, Transition, StateID>;

    explicit OwnedFSMSystem(Owner& machineOwner) : owner(machineOwner) {}
    OwnedFSMSystem(const OwnedFSMSystem&) = delete;
    OwnedFSMSystem& operator=(const OwnedFSMSystem&) = delete;

    // The first state added is the start state; StartFSM enters it.
    void AddState(std::unique_ptr<State> state) {
        if (Find(state->ID())) return;
        state->owner = &owner;
        state->fsm = this;
        states.push_back(std::move(state));
        if (currentState) return;
        currentState = states.front().get();
        currentStateID = currentState->ID();
    }

    void StartFSM(bool invokeOnEnter) {
        isRunning = true;
        if (invokeOnEnter) currentState->OnEnter();
    }
    void StopFSM(bool invokeOnExit) {
        if (invokeOnExit) currentState->OnExit();
        isRunning = false;
    }

    // Ignored where the current state doesn't map it.
    void PerformTransition(Transition transition) {
        const StateID target = currentState->GetOutputState(transition);
        if (target == StateID{}) return;
        State* next = Find(target);
        if (!next) return Log::Error("No state ", static_cast<int>(target), " in this machine");
        currentStateID = target;  // the leaving state already sees it
        currentState->OnExit();
        currentState = next;
        next->OnEnter();
    }

    void StateUpdate() {
        if (isRunning) currentState->OnUpdate();
    }

    StateID CurrentStateID() const { return currentStateID; }
    State* CurrentState() const { return currentState; }

  private:
    State* Find(StateID id) const {
        for (const auto& state : states) {
            if (state->ID() == id) return state.get();
        }
        return nullptr;
    }

    Owner& owner;
    std::vector<std::unique_ptr<State>> states;
    State* currentState = nullptr;
    StateID currentStateID{};
    bool isRunning = false;
};
