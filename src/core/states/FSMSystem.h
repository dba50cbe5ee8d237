// A state machine whose states are plain values with actions attached. Its owner calls Update once a frame.
//
//     FSMState<Transition, Screen> map(Screen::ViewingMap);
//     map.AddTransition(Transition::SelectNode, Screen::Playing);
//     map.DoBeforeEntering += [this] { ShowMap(); };
//     machine.AddState(std::move(map));
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "core/states/TransitionMap.h"
#include "engine/base/Log.h"

// Actions run in the order in which they were added, and none can be taken out again. What they
// capture must therefore live as long as the list. An action must not add to the list that is just
// running: the vector may move its storage under the loop.
class ActionList {
  public:
    void operator+=(std::function<void()> action) { actions.push_back(std::move(action)); }
    void operator()() const {
        for (const auto& action : actions) action();
    }

  private:
    std::vector<std::function<void()>> actions;
};

template <class Transition, class StateID>
class FSMState {
  public:
    explicit FSMState(StateID id) : stateID(id) {}

    StateID ID() const { return stateID; }
    void AddTransition(Transition transition, StateID target) { map.Add(transition, target); }
    StateID GetOutputState(Transition transition) const { return map.Find(transition); }

    ActionList DoBeforeEntering;
    ActionList DoBeforeLeaving;
    ActionList Update;

  private:
    TransitionMap<Transition, StateID> map;
    StateID stateID;
};

template <class Transition, class StateID>
class FSMSystem {
  public:
    using State = FSMState<Transition, StateID>;

    explicit FSMSystem(std::string name, std::function<void(StateID)> changedState = {})
        : fsmName(std::move(name)), onChangedState(std::move(changedState)) {
        Log::Info("FSM initialised: ", fsmName);
    }

    // The first state added is entered at once.
    void AddState(State state) {
        // A second state with an id already in use is dropped without a word, along with its
        // actions and transitions.
        if (Find(state.ID())) return;
        State& added = states.emplace_back(std::move(state));
        if (currentState) return;
        currentState = &added;
        currentStateID = added.ID();
        // onChangedState isn't told of this first state. A transition made in these actions finds
        // only the states added so far.
        added.DoBeforeEntering();
    }

    // Ignored where the current state doesn't map it. The leaving actions already see the new ids.
    void PerformTransition(Transition transition) {
        // Needs a current state, so at least one state must have been added before.
        const StateID target = currentState->GetOutputState(transition);
        if (target == StateID{}) return;
        State* next = Find(target);
        if (!next) return Log::Error("FSM ", fsmName, " has no state ", static_cast<int>(target));

        previousStateID = currentStateID;
        currentStateID = target;
        // Going from A to B, A's leaving actions run while CurrentStateID() is already B and
        // PreviousStateID() is A. A state mapped to itself leaves and enters again.
        currentState->DoBeforeLeaving();
        currentState = next;
        if (onChangedState) onChangedState(target);
        // Comes last, with currentState already moved on, so an entering action can go straight on
        // to a further state.
        next->DoBeforeEntering();
    }

    void Update() {
        // Where one of these actions makes a transition, the remaining update actions of the state
        // just left still run in this call.
        if (currentState) currentState->Update();
    }

    StateID CurrentStateID() const { return currentStateID; }
    StateID PreviousStateID() const { return previousStateID; }

  private:
    State* Find(StateID id) {
        for (State& state : states) {
            if (state.ID() == id) return &state;
        }
        return nullptr;
    }

    // A deque, since adding at its end leaves the other states where they are: currentState points
    // into it, and states may be added later.
    std::deque<State> states;
    std::string fsmName;
    std::function<void(StateID)> onChangedState;
    State* currentState = nullptr;
    StateID currentStateID{};
    StateID previousStateID{};
};
